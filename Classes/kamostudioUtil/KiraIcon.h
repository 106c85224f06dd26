// The glitter of special cards, wherever their picture is shown. A picture has one sparkle of one kind; screens call
// one function with the card's sparkle flag and never manage it themselves.
//
//     KiraIcon::addKiraIcon(card->getKiraCard(), KiraIcon::forFaces, widget, "img_card");
#pragma once

#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "engine/scene/Layer.h"
#include "engine/ui/Widget.h"
#include "util/Game.h"

class KiraIcon : public Layer {
public:
	/// 1 to 5, by the picture that the sparkle fits.
	using IconType = int;
	static constexpr IconType forLargeCards = 1, forArmatureCards = 2, forFaces = 4, forThumbnails = 5;

	static constexpr int iconTag = 15102301;
	static constexpr int armatureTag = 15102302;

	/// Flag 0 takes the sparkle away; any other puts one of that kind in the middle of the widget, or of its child of
	/// that name. Null when nothing was added, also when it is there already.
	static KiraIcon* addKiraIcon(int flag, IconType kind, Widget* widget, std::optional<std::string_view> child = {},
	                             int z = 0);
	/// The same on any node. A child's name is looked up in a layout group only.
	static KiraIcon* addKiraIconLayer(int flag, IconType kind, Node* node, std::optional<std::string_view> child = {},
	                                  int z = 0);

	static bool checkIcon(IconType kind, Widget* widget, std::optional<std::string_view> child = {});
	static bool checkIconLayer(IconType kind, Node* node);
	static void delIcon(Widget* widget, std::optional<std::string_view> child = {});
	static void delIconLayer(Node* node);

	/// An unknown kind, or one whose file is missing, gives an empty layer.
	static Ref<KiraIcon> create(IconType kind);
	/// None for an unknown kind.
	static std::optional<std::string> getAnimFilename(IconType kind);
	static const char* getMovement(IconType kind) { return kind == 5 ? "anim2" : "anim1"; }

	/// Null when there is no such file.
	static Ref<AnimeLoader> load(IconType kind);

	/// Moves it on by hand, for a sparkle that hangs where no time passes: on a picture that is part of an armature. On
	/// stage it runs by itself, and this does nothing.
	void updateArmature(float seconds);

	IconType getKind() const { return kind_; }

private:
	static KiraIcon* addTo(int flag, IconType kind, Node* node, int z);
	void setIcon(IconType kind);

	Ref<AnimeLoader> loader_;
	IconType kind_ = 0;
	Weak<Armature> playing_;
};
