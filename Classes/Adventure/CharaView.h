// One of a talk's three places for a portrait. Somebody who comes grows into it, who leaves fades, who doesn't speak
// stands dimmed behind the others; a balloon shows what he feels.
#pragma once

#include "Classes/Adventure/AdventureParts.h"
#include "engine/scene/Sprite.h"

#include <map>

class ViewAnimation;

class CharaView : public AdventureParts {
public:
	struct Slot {
		Point place = {}, balloon = {};
		float scale = 1;
		bool isBalloonLeft = true;
		/// The small face instead of the figure, and no balloons.
		bool isFace = false;
	};

	static Ref<CharaView> create(Node* base, int index, const Slot& slot);
	CharaView();
	~CharaView() override;
	bool initWithBaseView(Node* base, int index, const Slot& slot);

	/// For the next `start`. Id 0, or one that the table of event graphics lacks, is nobody; lighting 0 dims.
	void setCharaId(int id, int lighting);
	/// At once; below 1 is none.
	void setEmotion(int number);
	/// For portraits that come from now on: "x", "y", "scale".
	void updatePostionWithDic(const Dictionary* place);
	Point charaPosition() const { return slot_.place; }
	/// The guide only changes her expression.
	bool checkFaceChangeOnly() const;

	void start() override;
	bool update() override;
	void skip() override;

	// --- cutting a picture to the shape of a mask; an empty sprite when either is missing ----------------------------

	/// The picture's centre lies on the mask's.
	static Ref<Sprite> maskedSpriteWithSprite(const Sprite* picture, const Sprite* mask);
	/// Moved sideways as the event graphic of that id asks.
	static Ref<Sprite> maskedSpriteWithSprite2(const Sprite* picture, const Sprite* mask, int id);
	/// Moved both ways as it asks, and by (dx, dy) more: to the left and down.
	static Ref<Sprite> maskedSpriteWithSprite3(const Sprite* picture, const Sprite* mask, int id, float dx, float dy);

private:
	Frame getPicture(int id);
	void changeLighting();
	void changePortrait();
	ViewAnimation& animate(Node* node);

	Weak<Node> base_;
	int index_ = 0;
	Slot slot_;

	int id_ = 0, formerID_ = 0;
	bool isLit_ = false, wasLit_ = false;
	Weak<Sprite> portrait_, shade_, leaving_;
	std::vector<Ref<ViewAnimation>> animations_;
	std::map<int, Frame> pictures_; // each is cut only once
};
