// The program's fonts, and every letter that was set with them: how wide it is and how it looks at a size.
//
// A letter is what the reader takes for one: mostly a character, but also a flag, a keycap, an emoji with its skin
// colour, a kana with its mark. The first font that has it draws it: the program's own, the system's
// Japanese one, or the emoji.
#pragma once

#include "engine/graphics/Texture.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Letter : public Object {
public:
	const std::string& getText() const { return text_; }
	/// In pixels of its size; whole numbers.
	float getAdvance() const { return advance_; }
	/// Emoji have colours of their own.
	bool hasColors() const { return hasColors_; }
	/// Whether it has its picture, or needs none.
	bool isDrawn() const { return isDrawn_; }

	/// White, with the letter's shape as its alpha; null for a blank.
	Texture* getPicture() const { return picture_.get(); }
	/// Of the picture's upper left corner, in pixels from the pen on the base line, y up.
	Point getBearing() const { return bearing_; }

private:
	friend class Letters;
	std::string text_;
	float advance_ = 0;
	bool hasColors_ = false, isDrawn_ = false;
	Point bearing_;
	Ref<Texture> picture_;
};

class Letters {
public:
	static Letters& get();

	/// The length in bytes of the letter that begins there. One that goes on beyond all reason ends early.
	static std::size_t getLength(std::string_view text, std::size_t at);

	/// `size` is the height of a full-width letter in pixels. Never null. Its picture is there after `draw`.
	Ref<Letter> find(std::string_view text, float size);
	/// The letter with its picture, at `scale` times its size. It stays undrawn while the pictures of all letters that
	/// texts hold take too much memory: no text that anybody could read needs so many.
	Ref<Letter> draw(Letter& letter, float size, float scale);

	/// Forgets the letters that no text holds. Comes by itself when there are very many.
	void purge();

private:
	Letters();
	struct Font;
	Font* findFont(std::string_view letter);

	struct Table;
	std::vector<Font> fonts_; // in the order in which they are asked
	std::unique_ptr<Table> table_;
};

} // namespace engine
