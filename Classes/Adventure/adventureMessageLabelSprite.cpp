/*
 * Holds the words in three line labels and uncovers them by a tick count. `setString` fills the
 * labels and sets the count to 0, `advance` raises it, and `visit` derives from it the two areas
 * that are drawn. The functions at the top prepare the text: they fill in names and part the
 * lines.
 */
#include "Classes/Adventure/adventureMessageLabelSprite.h"

#include "engine/base/Utf8.h"
#include "engine/graphics/Canvas.h"
#include "net/QVDataPool.h"

std::string replaceStringWithCountFind(std::string text, std::string_view from, std::string_view to, int& count)
{
	++count;
	// Goes on behind the text just put in, so `to` may contain `from` without an endless loop. An
	// empty `from` counts as one piece.
	for (std::size_t at = 0; !from.empty() && (at = text.find(from, at)) != text.npos; at += to.size(), ++count)
		text.replace(at, from.size(), to);
	return text;
}

std::vector<std::string> replaceKaiGyouStringArray(std::string text, int& count)
{
	return split(replaceStringWithCountFind(std::move(text), "\\n", "\n", count), "\n");
}

std::string replaceDataBaseString(std::string text)
{
	const QVDataPool& pool = dataPool();
	const auto get = [&](const char* path) {
		return pool.getDictionary("pc") ? pool.getString(path).value_or("") : " ";
	};
	text =
	    replaceAll(replaceAll(std::move(text), "<PLAYERNAME>", get("pc.name")), "<AREANAME>", get("pc.area_name.name"));
	LOG_DEBUG("replaceDataBaseString %s", text.c_str());
	return text;
}

int adventureMessageLabelSprite::getMojiLength(std::string_view text)
{
	return utf8::count(text) - text.starts_with("\xEF\xBB\xBF");
}

bool adventureMessageLabelSprite::init()
{
	static constexpr float usualSize = 32;
	for (Ref<Label>& line : lines_) {
		line = Label::create("", font, usualSize);
		line->setAnchorPoint(0, 1);
		addChild(line);
	}
	setTextColor({0, 0, 0});
	setFontSize(0, usualSize);
	return true;
}

void adventureMessageLabelSprite::setFontSize(int kind, float base)
{
	const float size = base * (kind == 1 ? 1.5f : kind == 2 ? 3 : 1);
	if (size <= 0 || (size == lines_[0]->getStyle().size && lineHeight_ > 0))
		return;
	for (const Ref<Label>& line : lines_)
		line->setFontSize(size);
	// Measured on one full-width blank, then raised to the least height; the lines must be placed
	// anew after it.
	lineHeight_ = std::max(Label::create("　", font, size)->getContentSize().height, leastLineHeight_);
	LOG_DEBUG("adventureMessageLabelSprite::setFontSize()　onelineheight%f linehoseiheight%f", double(lineHeight_),
	          0.0);
	placeLines();
}

void adventureMessageLabelSprite::setTextColor(Color color)
{
	for (const Ref<Label>& line : lines_)
		line->setColor(color);
}

void adventureMessageLabelSprite::setViewStartPos(Point topLeft)
{
	start_ = topLeft;
	placeLines();
}

void adventureMessageLabelSprite::placeLines()
{
	for (int i = 0; i < mostLines; ++i)
		lines_[i]->setPosition(start_.x, start_.y - float(i) * lineHeight_);
}

void adventureMessageLabelSprite::setString(std::string_view text)
{
	// Must be 0 first, because the call below adds to it.
	lineCount_ = 0;
	std::vector<std::string> lines = replaceKaiGyouStringArray(replaceDataBaseString(std::string(text)), lineCount_);
	// Fills up with empty lines too, which wipes the words of the step before.
	lines.resize(mostLines);
	ticks_ = 0;
	for (int i = 0; i < mostLines; ++i)
		lines_[i]->setText(lines[i]);
}

bool adventureMessageLabelSprite::advance()
{
	// Two lines are done at tick 40, not 60; `skip` then sets the count to 60, which is what
	// `isFinished` asks for.
	if (++ticks_ >= std::min(lineCount_, mostLines) * ticksALine)
		skip();
	return !isFinished();
}

void adventureMessageLabelSprite::visit(Canvas& canvas)
{
	if (isFinished())
		return Node::visit(canvas);

	const int line = ticks_ / ticksALine;
	const float top = start_.y - float(line) * lineHeight_;
	const float uncovered = viewSize_.width * float(ticks_ % ticksALine + 1) / ticksALine;
	const Transform world = getWorldTransform();
	for (const Rect& part : {Rect{0, top, 2 * start_.x + viewSize_.width, start_.y - top},
	                         Rect{start_.x, top - lineHeight_, uncovered, lineHeight_}}) {
		canvas.pushClip(world.apply(part));
		Node::visit(canvas);
		canvas.popClip();
	}
}
