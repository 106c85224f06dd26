/*
 * Decorates a node with a single sparkle, found again by its tag. The ways of adding one meet in
 * `addTo`, which keeps a sparkle of the same kind, replaces one of another kind and removes it
 * when the flag is 0. A new icon loads its file through its own `AnimeLoader` and starts the
 * movement for its kind, if the armature has it.
 */
#include "Classes/kamostudioUtil/KiraIcon.h"

#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/armature/ArmatureData.h"
#include "engine/storage/Files.h"

// On a widget the sparkle is attached, on any other node it is a child.

static KiraIcon* findIcon(const Node* node)
{
	if (const auto* const widget = as<const Widget>(node))
		return as<KiraIcon>(widget->getNodeByTag(KiraIcon::iconTag));
	return node ? node->getChildByTag<KiraIcon>(KiraIcon::iconTag) : nullptr;
}

static Widget* findWidget(Widget* widget, const std::optional<std::string_view>& child)
{
	// Without a child's name the widget itself is meant. A name that isn't found gives null, and
	// nothing is added or removed.
	return widget && child ? widget->getByName(*child) : widget;
}

KiraIcon* KiraIcon::addKiraIcon(int flag, IconType kind, Widget* widget, std::optional<std::string_view> child, int z)
{
	return addTo(flag, kind, findWidget(widget, child), z);
}

KiraIcon* KiraIcon::addKiraIconLayer(int flag, IconType kind, Node* node, std::optional<std::string_view> child, int z)
{
	if (!child)
		return addTo(flag, kind, node, z);
	if (const auto* const group = as<LayoutGroup>(node))
		return addTo(flag, kind, group->getByName(*child), z);
	LOG_ERROR("KiraIcon::addKiraIconLayer: %s is asked for in a node that has no widgets", std::string(*child).c_str());
	return nullptr;
}

KiraIcon* KiraIcon::addTo(int flag, IconType kind, Node* node, int z)
{
	// Null does not mean failure: if the same kind is there already, it goes on playing
	// undisturbed and no new icon is made.
	if (!node || (flag != 0 && checkIconLayer(kind, node)))
		return nullptr;
	// The old one goes before the new one comes, so that the tag stays unique on the node. With
	// flag 0 this removal is all that happens.
	delIconLayer(node);
	if (flag == 0)
		return nullptr;
	const Ref<KiraIcon> icon = create(kind);
	icon->setPosition(node->getOwnRect().getCenter());
	if (auto* const widget = as<Widget>(node))
		widget->addNode(icon, z, iconTag);
	else
		node->addChild(icon, z, iconTag);
	return icon;
}

bool KiraIcon::checkIcon(IconType kind, Widget* widget, std::optional<std::string_view> child)
{
	return checkIconLayer(kind, findWidget(widget, child));
}

bool KiraIcon::checkIconLayer(IconType kind, Node* node)
{
	const KiraIcon* const icon = findIcon(node);
	return icon && icon->kind_ == kind;
}

void KiraIcon::delIcon(Widget* widget, std::optional<std::string_view> child)
{
	delIconLayer(findWidget(widget, child));
}

void KiraIcon::delIconLayer(Node* node)
{
	if (KiraIcon* const icon = findIcon(node))
		icon->removeFromParent();
}

Ref<KiraIcon> KiraIcon::create(IconType kind)
{
	Ref<KiraIcon> icon = make<KiraIcon>();
	icon->setContentSize(0, 0); // grows and turns around its middle
	icon->setIcon(kind);
	return icon;
}

std::optional<std::string> KiraIcon::getAnimFilename(IconType kind)
{
	if (kind < 1 || kind > 5)
		return {};
	// Kinds 4 and 5 share file 4; the kind itself still goes to `getMovement`.
	const int file = std::min(kind, 4);
	return getAnimeFile(format("card_kira_anim%d", file));
}

Ref<AnimeLoader> KiraIcon::load(IconType kind)
{
	const auto file = getAnimFilename(kind);
	return file && files::exists(*file) ? AnimeLoader::create(*file) : nullptr;
}

void KiraIcon::setIcon(IconType kind)
{
	// Set before loading, so an icon whose file is missing still stands on its node, empty, and
	// `checkIcon` finds its kind.
	kind_ = kind;
	// 16-bit pictures are enough for a sparkle; afterwards 32 bits again where there is alpha.
	UIWidgetUtil::setDefaultPixelFormat(6, 2);
	// The pixel format is a common setting, so the load has to stand between the two calls;
	// otherwise the sparkle would miss the smaller format or other pictures would get it.
	loader_ = load(kind);
	UIWidgetUtil::setDefaultPixelFormat(0, 2);
	if (!loader_)
		return;
	const Ref<Armature> armature = loader_->createArmature();
	addChild(armature, 0, armatureTag);
	// Without the movement the armature is shown but `playing_` stays null, and `updateArmature`
	// has nothing to advance.
	if (armatures::hasMovement(loader_->getArmatureName(), getMovement(kind))) {
		armature->play(getMovement(kind));
		playing_ = armature;
	}
}

void KiraIcon::updateArmature(float seconds)
{
	// Advances the sparkle only while the icon is off the stage; on it the call changes nothing.
	if (Armature* const armature = isOnStage() ? nullptr : playing_.get())
		armature->advance(seconds);
}
