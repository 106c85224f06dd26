// One tile of a card list: the card's face and marks, and three of its values. The list gives it its layout as a child.
#pragma once

#include "Classes/kamostudioUtil/TextureLoadAsync.h"
#include "engine/ui/Widget.h"
#include "model/CardData.h"

class CardWidget : public Widget {
public:
	/// A card; the entry that takes a warlord out of his place; a card of the picture book that the player hasn't met.
	enum class DispType { card = 0, remove = 1, unknown = 2 };

	static Ref<CardWidget> create() { return make<CardWidget>(); }

	/// Its place on the page, from 0 on.
	void initParam(int position) { position_ = position; }
	int getTilePosition() const { return position_; }

	/// An owned card by its index, or a kind of card by its id.
	void setCardID(int id, bool isOwned);
	/// 0 without a card.
	int getCardID() const { return card_ ? card_->getID() : 0; }
	CardData* getCardData() const { return card_; }
	void clearCacheCard();

	DispType dispType = DispType::card;
	/// Its turn among several chosen cards, from 1 on; 0 when it isn't chosen.
	int selectNumber = 0;
	bool isDisabled = false, isInUse = false, isOverCost = false, isInRearGuard = false;
	/// Off in the picture book and among the rear guard.
	bool showsBoon = true;
	bool canSelect() const { return !isInUse && !isOverCost; }

	/// The face comes at once on the first rows, else when the loader has read it.
	void setLoadTexture(TextureLoadAsync& loader);
	/// Shows all of the above, with the values of that status mode.
	void updateTile(int statusMode);

private:
	void loadedFaceIcon(TextureLoadAsync::FileData* file);
	void showCard(int statusMode);

	Ref<CardData> card_;
	int position_ = -1;
};
