// A target and one of its member functions, to be called later.
//
//     button->setTap({this, &TitleScene::pushStart});
//
// The target is followed weakly: once it has gone, or when there never was one, a call does nothing. While a call runs
// the target stays alive, whatever the call removes or drops. A member may take fewer arguments than the caller has.
#pragma once

#include "engine/base/Object.h"

#include <array>
#include <concepts>
#include <cstring>
#include <tuple>

namespace engine {

/// The general form, for the few callers that want an answer; without a target the answer is R().
template <class R, class... Args>
class Question {
public:
	Question() = default;
	Question(std::nullptr_t) {}

	template <class U, std::derived_from<U> T, class Answer, class... Taken>
	Question(T* target, Answer (U::*member)(Taken...)) requires(sizeof...(Taken) <= sizeof...(Args))
	    : target_(member ? target : nullptr)
	{
		static_assert(sizeof member <= sizeof(Member));
		std::memcpy(member_.data(), &member, sizeof member);
		// The same for all classes derived from the member's own, so that they compare as equal.
		call_ = call<std::conditional_t<std::is_base_of_v<Object, U>, U, T>, U, Answer, Taken...>;
	}
	template <class U, std::derived_from<U> T, class Answer, class... Taken>
	Question(const Ref<T>& target, Answer (U::*member)(Taken...)) requires(sizeof...(Taken) <= sizeof...(Args))
	    : Question(target.get(), member)
	{}

	R operator()(Args... args) const
	{
		const Ref<Object> alive(target_.get());
		return alive ? call_(alive.get(), member_, args...) : R();
	}

	Object* getTarget() const { return target_.get(); }
	explicit operator bool() const { return target_.get() != nullptr; }

	/// Same target, same function.
	bool operator==(const Question& other) const
	{
		return target_.get() == other.target_.get() && call_ == other.call_ && member_ == other.member_;
	}

private:
	using Member = std::array<unsigned char, 2 * sizeof(void*)>;

	template <class Self, class U, class Answer, class... Taken>
	static R call(Object* object, const Member& stored, Args... args)
	{
		Answer (U::*function)(Taken...);
		std::memcpy(&function, stored.data(), sizeof function);
		U* self = static_cast<Self*>(object);
		[[maybe_unused]] const std::tuple<Args&...> all(args...);
		const auto callWith = [&]<std::size_t... I>(std::index_sequence<I...>)
		{
			return static_cast<R>((self->*function)(std::get<I>(all)...));
		};
		return callWith(std::index_sequence_for<Taken...>());
	}

	Weak<Object> target_;
	Member member_{};
	R (*call_)(Object*, const Member&, Args...) = nullptr;
};

template <class... Args>
using Callback = Question<void, Args...>;

} // namespace engine
