#include "base/behaviour/TreeFile.h"

#include "base/EngineLog.h"
#include "base/Exceptions.h"
#include "base/Text.h"
#include "base/behaviour/Nodes.h"

#include <algorithm>
#include <utility>

namespace base::behaviour {

namespace {

// Limits for external files, to bound a run's memory and recursion depth.
constexpr size_t MostNodes = 10000;
constexpr size_t MostLevels = 100;

constexpr std::pair<std::string_view, Comparison::Operator> operators[] = {
    {"==", Comparison::Operator::Equal},       {"!=", Comparison::Operator::NotEqual},
    {"<=", Comparison::Operator::LessOrEqual}, {">=", Comparison::Operator::GreaterOrEqual},
    {"<", Comparison::Operator::Less},         {">", Comparison::Operator::Greater},
};

class Reader {
public:
    Reader(std::string_view text, const AgentClass& agent, const NodeTypes& types)
        : text_(text), agent_(agent), types_(types), tree_(std::make_shared<Tree>()) {}

    std::shared_ptr<Tree> Read(const std::string& name) {
        tree_->name = name;
        while (!text_.empty()) {
            line_ = text_.substr(0, text_.find('\n'));
            text_.remove_prefix(std::min(text_.size(), line_.size() + 1));
            lineNumber_++;
            ReadLine();
        }
        while (!open_.empty()) Close();
        if (tree_->nodes.empty()) Fail("it has no node");
        Arrange();
        return tree_;
    }
    int32_t LineNumber() const { return lineNumber_; }

private:
    struct Level {
        size_t indent;
        uint16_t node;
    };

    [[noreturn]] static void Fail(const std::string& why) { throw FormatException(why); }
    static std::string Quoted(std::string_view text) { return "\"" + std::string(text) + "\""; }

    void ReadLine() {
        const size_t indent = line_.find_first_not_of(" \t\r");
        if (indent == line_.npos || line_[indent] == '#') return;
        line_.remove_prefix(indent);
        while (!open_.empty() && open_.back().indent >= indent) Close();
        if (open_.empty() && !tree_->nodes.empty()) Fail("a tree has one root; this is a second one");
        if (open_.size() >= MostLevels || tree_->nodes.size() >= MostNodes) Fail("the tree is too large");

        const auto index = static_cast<uint16_t>(tree_->nodes.size());
        if (!open_.empty()) tree_->nodes[open_.back().node].children.push_back(index);
        open_.push_back({indent, index});
        ReadNode(tree_->nodes.emplace_back());
    }

    void ReadNode(Tree::Entry& entry) {
        const std::string_view name = Word();
        if (name == "If" || name == "Do") {
            entry.type = &If::Describe();
            entry.comparison = std::make_unique<Comparison>(ReadComparison());
            if (!IsAtEnd()) Fail("the rest is too much: " + Quoted(line_));
            return;
        }
        const auto* type = types_.Find(name);
        if (!type) Fail("there is no node " + Quoted(name));
        entry.type = *type;
        if (!agent_.Is(entry.type->agent))
            Fail(Format("{0} runs on a {1}, and this tree on a {2}", name, entry.type->agent.name, agent_.name));
        while (!IsAtEnd()) ReadProperty(entry);
    }

    void ReadProperty(Tree::Entry& entry) {
        const std::string_view name = Word();
        if (!Skip("=")) Fail(Quoted(name) + " has no value");
        const auto property = std::ranges::find(entry.type->properties, name, &Property::name);
        if (property == entry.type->properties.end()) {
            // The file may be newer than the program.
            EngineLog::Warning(Format("The tree {0}, line {1}: {2} has no property {3}.", tree_->name, lineNumber_,
                                      entry.type->name, name));
            std::string unused;
            if (!Text(unused)) Token();
            return;
        }
        entry.bindings.push_back({&*property, ReadOperand(property->type)});
    }

    Comparison ReadComparison() {
        Comparison comparison;
        comparison.left = ReadMember(Token());
        const Member& left = *comparison.left.member;
        if (IsAtEnd()) {
            if (left.type && left.type != ValueTypeOf<bool>() && left.type != ValueTypeOf<Status>())
                Fail(Format("{0} answers a {1}, which is no condition", left.name, left.type->name()));
            return comparison;
        }
        const auto found = std::ranges::find_if(operators, [this](const auto& one) { return Skip(one.first); });
        if (found == std::end(operators)) Fail("a comparison is missing before " + Quoted(line_));
        comparison.op = found->second;
        if (!left.type) Fail(std::string(left.name) + " answers nothing to compare");
        const bool isOrder = comparison.op > Comparison::Operator::NotEqual;
        if (isOrder && !left.type->isOrdered) Fail(Format("no {0} is less than another", left.type->name()));
        comparison.right = ReadOperand(left.type);
        return comparison;
    }

    // Parses an agent member of this type, or a constant.
    Operand ReadOperand(const ValueType* type) {
        std::string text;
        if (!Text(text)) {
            text = Token();
            const bool isCall = text.find('(') != text.npos;
            const Member* member = isCall ? nullptr : agent_.Find(text);
            if (isCall || (member && !member->isMethod && member->type == type)) {
                const Operand operand = ReadMember(text);
                if (operand.member->type != type) Fail(Format("{0} answers no {1}", text, type->name()));
                return operand;
            }
        }
        auto constant = type->parse(text);
        if (!constant) Fail(Format("{0} is no {1}", Quoted(text), type->name()));
        Operand operand;
        operand.constant = std::move(*constant);
        return operand;
    }

    Operand ReadMember(std::string_view token) {
        const std::string_view rest = std::exchange(line_, token);
        const std::string_view name = Word();
        Operand operand;
        operand.member = agent_.Find(name);
        if (!operand.member) Fail(Format("a {0} has no member {1}", agent_.name, Quoted(name)));
        if (Skip("(")) {
            for (const ValueType* type : operand.member->parameters) {
                if (!operand.arguments.empty() && !Skip(",")) Fail(std::string(name) + " needs more arguments");
                std::string text;
                if (!Text(text)) text = Token();
                auto argument = type->parse(text);
                if (!argument) Fail(Format("{0} is no {1}", Quoted(text), type->name()));
                operand.arguments.push_back(std::move(*argument));
            }
            if (!Skip(")") || !line_.empty()) Fail(Quoted(token) + " is no call that can be read");
        }
        if (operand.member->isMethod != token.ends_with(")"))
            Fail(std::string(name) + (operand.member->isMethod ? " is called with ()" : " is no method"));
        line_ = rest;
        return operand;
    }

    bool IsAtEnd() {
        line_.remove_prefix(std::min(line_.size(), line_.find_first_not_of(" \t\r")));
        return line_.empty() || line_[0] == '#';
    }
    bool Skip(std::string_view sign) {
        IsAtEnd();
        if (!line_.starts_with(sign)) return false;
        line_.remove_prefix(sign.size());
        return true;
    }
    std::string_view Take(size_t length) {
        const std::string_view taken = line_.substr(0, length);
        line_.remove_prefix(taken.size());
        return taken;
    }
    std::string_view Word() {
        IsAtEnd();
        const std::string_view word = Take(line_.find_first_of(" \t\r=()<>!,\"#"));
        if (word.empty()) Fail("a name is missing before " + Quoted(line_));
        return word;
    }
    // Reads up to the next space outside parentheses and quotes.
    std::string_view Token() {
        IsAtEnd();
        size_t length = 0;
        int depth = 0;
        for (bool isText = false; length < line_.size(); length++) {
            const char sign = line_[length];
            if (isText && sign == '\\')
                length++;
            else if (sign == '"')
                isText = !isText;
            else if (isText)
                continue;
            else if (sign == '(')
                depth++;
            else if (depth > 0 && sign == ')')
                depth--;
            else if (depth == 0 && std::string_view(" \t\r,)<>=!").find(sign) != std::string_view::npos)
                break;
        }
        if (length == 0) Fail("a value is missing");
        return Take(length);
    }
    // Parses a quoted text with the escapes \" and \n.
    bool Text(std::string& text) {
        if (!Skip("\"")) return false;
        for (size_t i = 0; i < line_.size(); i++) {
            if (line_[i] == '"') {
                line_.remove_prefix(i + 1);
                return true;
            }
            if (line_[i] == '\\' && i + 1 < line_.size())
                text += line_[++i] == 'n' ? '\n' : line_[i];
            else
                text += line_[i];
        }
        Fail("a text has no end");
    }

    void Close() {
        Tree::Entry& entry = tree_->nodes[open_.back().node];
        open_.pop_back();
        entry.end = static_cast<uint16_t>(tree_->nodes.size());
        const auto count = static_cast<int32_t>(entry.children.size());
        if (count < entry.type->fewestChildren) Fail(std::string(entry.type->name) + " has nothing below it");
        if (count > entry.type->mostChildren)
            Fail(Format("{0} takes {1} nodes below it, not {2}", entry.type->name, entry.type->mostChildren, count));
    }

    // Assigns each node its offset in the memory of a run.
    void Arrange() {
        for (Tree::Entry& entry : tree_->nodes) {
            entry.offset = (tree_->memory + entry.type->alignment - 1) / entry.type->alignment * entry.type->alignment;
            tree_->memory = entry.offset + entry.type->size;
        }
    }

    std::string_view text_;
    std::string_view line_;
    int32_t lineNumber_ = 0;
    const AgentClass& agent_;
    const NodeTypes& types_;
    std::shared_ptr<Tree> tree_;
    std::vector<Level> open_;
};

} // namespace

std::shared_ptr<const Tree> ReadTree(const std::string& name, std::string_view text, const AgentClass& agent,
                                     const NodeTypes& types) {
    Reader reader(text, agent, types);
    try {
        return reader.Read(name);
    } catch (const FormatException& error) {
        throw FormatException(
            Format("The behaviour tree {0} can't be read, line {1}: {2}.", name, reader.LineNumber(), error.what()));
    }
}

} // namespace base::behaviour
