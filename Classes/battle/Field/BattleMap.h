// The scenery of a map: its ground and its decorations. They hang on a node of somebody else's, so that units can walk
// between them.
#pragma once

#include "engine/scene/Node.h"
#include "util/Game.h"

#include <vector>

class MapObjectRoop;

class BattleMap final : public Object {
public:
	enum class Use {
		field,       ///< only decorations with "priority" stand before the units
		secondField, ///< the same, hidden at first
		preview      ///< behind the talk before a battle
	};

	/// `record` is the map's line of MapData.
	static Ref<BattleMap> create(const Dictionary* record, Node* parent, Use use);
	BattleMap();
	~BattleMap() override;
	bool init(const Dictionary* record, Node* parent, Use use);

	/// An empty node when its picture is missing.
	Node* getGround() const { return ground_; }
	void setVisible(bool visible);

	void frameUpdate();
	void viewUpdate();

private:
	void addDecoration(int list, const Dictionary* entry, Node* parent, Use use);

	Ref<Node> ground_;
	std::vector<Ref<MapObjectRoop>> decorations_;
};
