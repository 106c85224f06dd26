// The glitter of a card that is part of an armature: a bone of its own, which follows the card. It plays when it is
// told to.
#pragma once

#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "util/Game.h"

class KiraIconAnim : public Object {
public:
	/// A new bone `name` under the bone `parent`. Null when nothing was added: flag 0, no armature or parent, no name,
	/// or no file for the kind.
	static KiraIconAnim* addKiraIconAnim(int flag, KiraIcon::IconType kind, Armature* armature, std::string_view parent,
	                                     std::string_view name, int z = 0);
	/// Plays a movement of the sparkle on that bone, if there is one.
	static void startKiraIconAnim(Armature* armature, std::string_view name, std::string_view movement = "anim1");

	static Ref<KiraIconAnim> create(KiraIcon::IconType kind);

	const std::string& getName() const { return name_; }
	KiraIcon::IconType getKind() const { return kind_; }
	Armature* getArmature() const { return armature_; }

private:
	void setIcon(KiraIcon::IconType kind);

	std::string name_;
	Ref<AnimeLoader> loader_;
	KiraIcon::IconType kind_ = 0;
	Weak<Armature> armature_;
};
