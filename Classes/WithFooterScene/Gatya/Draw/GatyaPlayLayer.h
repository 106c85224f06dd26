// The show of a draw: three doors open at the player's taps, the cards come one by one with the splendour of their
// rarity, and several of them end side by side. It takes all touches; the back key counts as a tap.
#pragma once

#include "Classes/WithFooterScene/Gatya/Draw/GachaAnimeLayerBase.h"
#include "Classes/WithFooterScene/Gatya/Draw/GachaDoor.h"
#include "engine/armature/Armature.h"
#include "engine/scene/Touch.h"
#include "model/CardData.h"

#include <vector>

class AnimeLoader;
class KiraIcon;

class GatyaPlayLayer : public GachaAnimeLayerBase {
public:
	/// A mode ends with its movement; those that wait end with a tap.
	enum MODE {
		MODE_READY = 1,
		MODE_FIRST_DOOR,
		MODE_FIRST_WAIT,
		MODE_SECOND_DOOR,
		MODE_SECOND_WAIT,
		MODE_THIRD_DOOR,
		MODE_THIRD_WAIT,
		MODE_DOOR_OPENS,
		MODE_CARD_IN = 10,
		MODE_CARD_WAIT,
		MODE_CARD_OUT = 13,
		MODE_SUMMARY_IN,
		MODE_SUMMARY,
		MODE_ANIM_SINGLE_LAST,
		MODE_END
	};

	/// Over the records of "pc.gacha_result.nosort_cards". The tutorial's draws have doors of their own, by their page.
	static Ref<GatyaPlayLayer> create(const std::vector<Ref<Dictionary>>& cards, int tutorialPageID);
	GatyaPlayLayer();
	~GatyaPlayLayer() override;

	MODE getMode() const { return m_mode; }

	/// From the middle of the screen, for the first eleven cards.
	static Point getCardNewPosition(int index);
	/// Where a tap takes a card that is coming in: to the moment in which it shows its face.
	static int getSkipFrame(int rarity);

	void onEnterTransitionDidFinish() override;
	void onExit() override;
	bool touchBegan(Touch& touch) override;
	void touchEnded(Touch& touch) override;
	void keyBackClicked() override;

private:
	enum ANIM {
		ANIM_READY = 1,
		ANIM_ANIM1,
		ANIM_ANIM1_LOOP,
		ANIM_ANIM2,
		ANIM_ANIM2_LOOP,
		ANIM_ANIM3,
		ANIM_ANIM3_LOOP,
		ANIM_ANIM4,
		ANIM_CARD_IN,
		ANIM_CARD_WAIT,
		ANIM_CARD_OUT,
		ANIM_ANIM5,
		ANIM_ANIM6,
		ANIM_SINGLE_LAST
	};

	struct Card {
		int id; // among the player's
		int rarity;
		bool isNew;
		Ref<Armature> armature;
		Ref<Armature> summaryMark; // of new cards that have a place in the summary
	};

	// --- building ---
	void initLayer(const std::vector<Ref<Dictionary>>& cards, int tutorialPageID);
	/// When its files have been read; until then the screen is black.
	void buildGate();
	Ref<Armature> addArmature(const std::string& name, int z);
	void addCard(const Dictionary& record);
	/// The cards get their pictures behind the closed doors, one a frame. False when all have them.
	bool buildNextCard();
	void putPicture(Armature& armature, std::string_view bone, const CardData& card);

	// --- the course ---
	void setMode(MODE mode);
	void playAnim(ANIM anim);
	/// Plays the movement whose end ends the mode.
	void await(Armature& armature, std::string_view movement);
	void onAnimFinish(Armature* armature, MovementEvent event);
	void finishAnim();
	void changeNextMode();
	void onSkip();
	void anime_update(float seconds) override;
	static void pushsoundplay();
	Card& getCard() { return cards_[std::size_t(m_getCard_index)]; }
	MODE getCardWaitMode() const { return cards_.size() == 1 ? MODE_ANIM_SINGLE_LAST : MODE_CARD_WAIT; }

	MODE m_mode = MODE_READY;
	ANIM m_animMode = ANIM_READY;
	std::vector<Card> cards_;
	int builtCards_ = 0;
	int m_getCard_index = 0;
	int bestRarity_ = 1;
	GachaDoor door_;

	std::vector<Ref<AnimeLoader>> loaders_;
	Ref<Armature> base_, cherry_, newMark_, prompt_;
	Weak<Armature> awaited_;
	std::vector<Weak<KiraIcon>> sparkles_;
	bool isButtonTouched_ = false;
};
