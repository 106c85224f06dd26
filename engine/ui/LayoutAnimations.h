// The animations of layout files, and what plays them.
#pragma once

#include "engine/ui/LayoutWords.h"
#include "engine/ui/Widget.h"

#include <array>
#include <memory>

namespace engine::layouts {

/// All animations of one file. They know their widgets by place in `Node::getAllBelow` of the root, the root itself
/// being 0: it is the same in each copy.
class Animations {
public:
	/// The root is the tree that copies are made of; its values hold until a key names others.
	Animations(const Json& list, const Widget& root);

	struct Animation;
	const Animation* find(std::string_view name) const;
	~Animations();

private:
	std::vector<Animation> animations_;
};

/// Makes a new copy of the file the one that its animations move. `file` is its name with ending, without folder.
void setActors(std::string_view file, std::shared_ptr<const Animations> animations, const Widget& root);

} // namespace engine::layouts
