// The nodes of behaviour trees. A node is one struct with its properties, its running state and its behaviour.
//
//   struct MoveForward : behaviour::NodeOn<CreatureAgent> {
//       FP ForwardSpeed = 1;
//       CrossType Cross = CrossType::Ground;
//       BEHAVIOUR_NODE(MoveForward, ForwardSpeed, Cross)
//
//       void Enter() override { agent->Creature()->EnableCrossing(Cross); }
//       Status Update() override {
//           agent->Creature()->Translate(ForwardSpeed * agent->Creature()->RunSpeed());
//           return Status::Running;
//       }
//       void Exit(Status) override { agent->Creature()->StopMove(); }
//   };
//   struct HasFlag : behaviour::NodeOn<Agent> {                                a condition
//       std::string Flag;
//       BEHAVIOUR_NODE(HasFlag, Flag)
//       Status Update() override { return agent->HasFlag(Flag); }
//   };
//
//   Workspace::Current().Register<MoveForward, HasFlag>();
//
// In a tree file (base/behaviour/Workspace.h) that reads `MoveForward ForwardSpeed=1.5 Cross=Pit`.
//
// Enter runs once, after the properties are set. Update runs in every step until it returns something other than
// Running. Exit runs at the end, also when the tree is aborted (Status::Invalid). All three are optional. Other fields
// keep their values between runs of the node, so Enter must reset them. A node with one child derives from Decorator,
// one with several from Composite.
#pragma once

#include "base/ForEach.h"
#include "base/behaviour/Agent.h"

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

namespace base::behaviour {

class Node {
public:
    using Status = behaviour::Status; // so that nodes needn't qualify the name

    virtual ~Node() = default;

protected:
    Node() = default;
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    virtual void Enter() {}
    virtual Status Update() { return Status::Success; }
    virtual void Exit(Status) {}

    int32_t ChildCount() const;
    // Starts or continues a child and returns its status.
    Status RunChild(int32_t child);
    const Workspace& Services() const;

private:
    friend class TreeRun;
    friend struct If;

    TreeRun* run_ = nullptr;
    uint16_t index_ = 0;
};

template <std::derived_from<Agent> A = Agent>
class NodeOn : public Node {
public:
    using AgentType = A;
    A* agent = nullptr;
};

template <std::derived_from<Agent> A = Agent>
class Decorator : public NodeOn<A> {
protected:
    // Called whenever the child ends. Returning Running restarts the child in the next step.
    virtual Status Decorate(Status child) = 0;

private:
    Status Update() final {
        const Status child = this->RunChild(0);
        return child == Status::Running ? child : Decorate(child);
    }
};

template <std::derived_from<Agent> A = Agent>
class Composite : public NodeOn<A> {};

struct Property {
    std::string_view name;
    const ValueType* type;
    void (*set)(Node& node, const Value& value);
};

struct NodeType {
    std::string_view name;
    const AgentClass& agent; // the agent class that it runs on
    int32_t fewestChildren;
    int32_t mostChildren;
    std::vector<Property> properties;

    size_t size;
    size_t alignment;
    Node* (*create)(void* memory, Agent& agent);
};

namespace detail {

template <class M>
struct FieldTraits;
template <class T, class F>
struct FieldTraits<F T::*> {
    using Target = T;
    using Type = F;
};

template <auto Field>
Property MakeProperty(std::string_view name) {
    using Traits = FieldTraits<decltype(Field)>;
    using Type = typename Traits::Type;
    static_assert(IsDescribed<Type>, "trees can't write a value of this type: enumerations need a BASE_ENUM");
    return {name, ValueTypeOf<Type>(), [](Node& node, const Value& value) {
                static_cast<typename Traits::Target&>(node).*Field = *value.As<Type>();
            }};
}

template <class T>
NodeType MakeNodeType(std::string_view name, std::vector<Property> properties) {
    using A = typename T::AgentType;
    constexpr bool isDecorator = std::derived_from<T, Decorator<A>>;
    constexpr bool isComposite = std::derived_from<T, Composite<A>>;
    return {name,
            A::Class(),
            isDecorator || isComposite,
            isDecorator   ? 1
            : isComposite ? INT32_MAX
                          : 0,
            std::move(properties),
            sizeof(T),
            alignof(T),
            [](void* memory, Agent& agent) -> Node* {
                T* node = new (memory) T();
                node->agent = static_cast<A*>(&agent);
                return node;
            }};
}

std::vector<Property> JoinProperties(const NodeType& parent, std::vector<Property> own);

} // namespace detail
} // namespace base::behaviour

#define BEHAVIOUR_PROPERTY(field) base::behaviour::detail::MakeProperty<&NodeSelf::field>(#field),
#define BEHAVIOUR_NODE(type, ...) \
    static const base::behaviour::NodeType& Describe() { \
        using NodeSelf [[maybe_unused]] = type; \
        static const auto own = \
            base::behaviour::detail::MakeNodeType<type>(#type, {BASE_FOR_EACH(BEHAVIOUR_PROPERTY, __VA_ARGS__)}); \
        return own; \
    }
// Also has the properties of the parent node.
#define BEHAVIOUR_NODE_OF(type, parent, ...) \
    static const base::behaviour::NodeType& Describe() { \
        using NodeSelf [[maybe_unused]] = type; \
        static const auto own = base::behaviour::detail::MakeNodeType<type>( \
            #type, base::behaviour::detail::JoinProperties(parent::Describe(), \
                                                           {BASE_FOR_EACH(BEHAVIOUR_PROPERTY, __VA_ARGS__)})); \
        return own; \
    }
