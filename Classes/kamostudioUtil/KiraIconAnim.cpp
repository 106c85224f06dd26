/*
 * Hangs a card's glitter on a new bone of an armature and starts it on request. The sparkle holds
 * its icon as user object and the icon holds the loader, so the plain pointer handed back is good
 * only while the sparkle lives.
 */
#include "Classes/kamostudioUtil/KiraIconAnim.h"

KiraIconAnim* KiraIconAnim::addKiraIconAnim(int flag, KiraIcon::IconType kind, Armature* armature,
                                            std::string_view parent, std::string_view name, int z)
{
	if (!armature || flag == 0 || parent.empty() || name.empty() || !armature->getBone(parent))
		return nullptr;
	const Ref<KiraIconAnim> icon = create(kind);
	// Checked before the bone is made, so that a missing file leaves the armature as it was.
	if (!icon->loader_ || !icon->loader_->isLoaded())
		return nullptr;
	Bone* const bone = armature->addBone(std::string(name), parent, z);
	if (!bone)
		return nullptr;
	icon->name_ = name;
	icon->armature_ = armature;
	const Ref<Armature> sparkle = icon->loader_->createArmature();
	sparkle->setUserObject(icon); // which lives as long as what it has loaded
	bone->setDisplay(0, sparkle);
	bone->showDisplay(0);
	return icon;
}

void KiraIconAnim::startKiraIconAnim(Armature* armature, std::string_view name, std::string_view movement)
{
	Bone* const bone = armature ? armature->getBone(name) : nullptr;
	// A bone that shows something other than an armature is passed over.
	if (auto* const sparkle = bone ? as<Armature>(bone->getDisplay(0)) : nullptr)
		sparkle->play(movement);
}

Ref<KiraIconAnim> KiraIconAnim::create(KiraIcon::IconType kind)
{
	Ref<KiraIconAnim> icon(new KiraIconAnim);
	icon->setIcon(kind);
	return icon;
}

void KiraIconAnim::setIcon(KiraIcon::IconType kind)
{
	loader_ = KiraIcon::load(kind);
	kind_ = kind;
}
