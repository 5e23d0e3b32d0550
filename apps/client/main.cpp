#include <cstdio>

int main() {
    std::puts("The client has no screen yet.");
}
