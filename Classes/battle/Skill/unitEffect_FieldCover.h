// What a skill shows on the field: pieces of one armature, mostly one on each target, that start one after the other.
// Piece 0 starts and ends last, and skills hang their hits and their end on the pieces' finish notices.
//
// The cover itself is nowhere on the stage; its pieces lie on the battlefield for as long as it holds them.
#pragma once

#include "Classes/battle/Skill/UnitEffectRecord.h"
#include "Classes/battle/Skill/unitEffectBase.h"
#include "Classes/battle/Unit/Units.h"

class BattleEffect;
class BuffNumber;

class unitEffect_FieldCover final : public unitEffectBase {
public:
	/// With a piece for each of so many targets, or a single one if the record says so; none without a record.
	static Ref<unitEffect_FieldCover> create(int effectID, int targets);
	unitEffect_FieldCover();
	~unitEffect_FieldCover() override;
	bool initWithEffectID(int id) override { return initWithEffectID(id, 1); }
	bool initWithEffectID(int id, int targets);
	void dealloc() override { setViewStop(); }

	const UnitEffectRecord& getParam() const { return record_; }
	int getNextEffectID() const { return record_.nextEffect; }
	int getSameEffectID() const { return record_.sameTimeEffect; }

	int getPieceCount() const { return int(pieces_.size()); }
	/// Null for one that it doesn't have.
	BattleEffect* getPiece(int index) const;
	/// The notice of piece 0's end.
	void setFinishName(const std::string& name);

	// --- laying it out -----------------------------------------------------------------------------------------------

	/// By how much each target has been changed, for the numbers of a buff.
	void setChangeParamValue(std::vector<int> changes) { changes_ = std::move(changes); }
	/// Deals the pieces out to the targets, puts them on the field and draws their waits.
	void setPositionStart(const Units& targets);
	/// Spreads the starts over so many frames from `start` on.
	void shuffleWaitFrameOne(int start, int spread);
	/// Moves each piece a little off its place.
	void shufflePosFrameOne();

	// --- running -----------------------------------------------------------------------------------------------------

	void setViewStart();
	/// Takes its pieces off the field for good. A quake goes on.
	void setViewStop();
	/// Its skill has heard the end of piece 0.
	bool isFinish() const { return isFinished_; }
	void setFinish() { isFinished_ = true; }
	/// A piece's notice may stop or release the cover.
	void frameUpdate() override;
	void viewUpdate() override;

private:
	struct Piece {
		Ref<BattleEffect> image;
		Ref<BuffNumber> number;
	};

	void shufflePositionStartOne(std::size_t index, const Units& targets, std::size_t target);
	void showBuffNumber(Piece& piece, const ZKUnitBase& unit, std::size_t target);
	int drawWait(int least) const;
	void stepQuake();
	void stepPiece(const Piece& piece);

	UnitEffectRecord record_;
	std::vector<Piece> pieces_;
	std::vector<int> changes_;
	int quakeFrame_ = 0;
	bool isFinished_ = false;
};
