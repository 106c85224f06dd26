/*
 * Turns score text into pieces, each a list of events with start, length, pitch and strength.
 * forLines hands the lines to a ScoreReader, which fills in named phrases and then either changes
 * a setting or parses notes into a part of the current section. Only finish lays the sections out
 * one after another as events, so it has to run once more after the last line and before take.
 * Tempo, scale and the like set before the first piece are where each piece starts from.
 * Complaints travel as Failure, and complainAt puts path and line before them.
 */
#include "content/maker/sounds/Score.h"

#include "content/maker/Plan.h"

#include "engine/base/Strings.h"

#include <cmath>
#include <iterator>
#include <sstream>

namespace content {

namespace {

struct Scale {
	const char* name;
	// Half tones above the root for the degrees 1 to 5; degree 6 begins the next octave.
	int steps[5];
};

const Scale scales[] = {
    {"in", {0, 1, 5, 7, 8}},     // the town's: dark and graceful
    {"yo", {0, 2, 5, 7, 9}},     // the country's: bright and open
    {"min", {0, 3, 5, 7, 10}},   // folk songs
    {"kumoi", {0, 2, 3, 7, 9}},  // tender
    {"hira", {0, 2, 3, 7, 8}},   // the koto's
    {"south", {0, 4, 5, 7, 11}}, // the southern islands'
};

constexpr double middleD = 293.665;

/// A tone as written: where it lies in its phrase, in steps, and which one it is.
struct Tone {
	// Both are in steps; seconds come in only with getEvent.
	double start = 0, length = 1;
	int degree = 1, halfTones = 0;
	double strength = 1;
	bool glides = false;
};

struct Phrase {
	std::vector<Tone> tones;
	double length = 0;
	std::size_t held = 0; ///< from here on, tones that a "-" makes longer

	void append(const Phrase& more, double scale)
	{
		// Worked out before the loop adds tones, while tones.size() is still the place where the
		// first of the new ones will land.
		held = more.tones.empty() ? held : tones.size() + more.held;
		for (Tone tone : more.tones) {
			tone.start = length + tone.start * scale;
			tone.length *= scale;
			tones.push_back(tone);
		}
		length += more.length * scale;
	}
};

std::vector<std::string> getWords(std::string_view text)
{
	std::istringstream words{std::string(text)};
	return {std::istream_iterator<std::string>(words), {}};
}

// The character at `at` must be the opening sign. Only this pair of signs is counted, so from the
// first bracket of "[1[23]4]" the answer is 7, not 5.
std::size_t findEnd(std::string_view text, std::size_t at, char open, char close)
{
	int depth = 0;
	for (std::size_t i = at; i < text.size(); ++i) {
		depth += text[i] == open ? 1 : text[i] == close ? -1 : 0;
		if (depth == 0)
			return i;
	}
	throw Failure(std::string("'") + open + "' without its '" + close + "'");
}

// Enters with `at` on the digit and leaves it on the last sign that belongs to the tone, so the
// caller's own ++ reaches what follows. Signs add up: "3'#" is degree 3 raised by 13 half tones,
// and "3!!" has strength 1.69.
Tone readTone(std::string_view text, std::size_t& at)
{
	Tone tone;
	tone.degree = text[at] - '0';
	for (; at + 1 < text.size(); ++at) {
		switch (text[at + 1]) {
		case '\'':
			tone.halfTones += 12;
			break;
		case ',':
			tone.halfTones -= 12;
			break;
		case '#':
			tone.halfTones += 1;
			break;
		case 'b':
			tone.halfTones -= 1;
			break;
		case '!':
			tone.strength *= 1.3;
			break;
		case '?':
			tone.strength *= 0.6;
			break;
		case '~':
			tone.glides = true;
			break;
		default:
			return tone;
		}
	}
	return tone;
}

// Each sign takes one step and moves phrase.length, which is also the start of the next tone.
// "1-.2" gives a tone at 0 that lasts 2 and one at 3 that lasts 1, in a phrase of 4. Braces and
// brackets are read by a call of its own for what is inside.
Phrase readPhrase(std::string_view text)
{
	Phrase phrase;
	for (std::size_t i = 0; i < text.size(); ++i) {
		const char c = text[i];
		if (c == ' ' || c == '\t' || c == '|')
			continue;
		if (c == '.') {
			phrase.length += 1;
			// Points past the last tone, so a "-" after a rest takes time but makes nothing
			// longer.
			phrase.held = phrase.tones.size();
		} else if (c == '-') {
			// All tones from held on grow together: a whole chord, or the last tone of a group. In
			// "{12}-" the second tone comes to 1.5 steps.
			for (std::size_t held = phrase.held; held < phrase.tones.size(); ++held)
				phrase.tones[held].length += 1;
			phrase.length += 1;
		} else if (c >= '1' && c <= '9') {
			phrase.held = phrase.tones.size();
			phrase.tones.push_back(readTone(text, i));
			phrase.tones.back().start = phrase.length;
			phrase.length += 1;
		} else if (c == '(') { // together
			const std::size_t end = findEnd(text, i, '(', ')');
			// Set before the tones are added, so that a later "-" holds all of them.
			phrase.held = phrase.tones.size();
			for (++i; i < end; ++i) {
				// Blanks and bars are refused here too. The closing sign stops readTone, so i
				// can't run past end.
				if (text[i] < '1' || text[i] > '9')
					throw Failure("only tones can sound together");
				phrase.tones.push_back(readTone(text, i));
				phrase.tones.back().start = phrase.length;
			}
			phrase.length += 1;
		} else if (c == '{') { // within one step
			const std::size_t end = findEnd(text, i, '{', '}');
			const Phrase inside = readPhrase(text.substr(i + 1, end - i - 1));
			// "{123}" squeezes three steps into one, a third for each. Empty braces take no time,
			// and the test keeps their length of 0 from being a divisor.
			if (inside.length > 0)
				phrase.append(inside, 1 / inside.length);
			i = end;
		} else if (c == '[') { // again and again
			const std::size_t end = findEnd(text, i, '[', ']');
			const Phrase inside = readPhrase(text.substr(i + 1, end - i - 1));
			i = end;
			int times = 0;
			// Digits right behind the bracket are a count, not tones: "[12]3" plays the inside
			// three times, "[12] 3" plays it once and then the tone 3. No more digits are taken
			// once the count has reached 100, so it stays below 1000.
			for (; i + 1 < text.size() && std::isdigit((unsigned char)text[i + 1]) && times < 100; ++i)
				times = times * 10 + text[i + 1] - '0';
			// No count, or a count of 0, means once.
			for (int time = 0; time < std::max(times, 1); ++time)
				phrase.append(inside, 1);
		} else {
			throw Failure(std::string("what is '") + c + "'?");
		}
	}
	return phrase;
}

struct Part {
	const Instrument* instrument = nullptr;
	double level = 1, pan = 0;
	int octave = 0;
	Phrase phrase;
	// Kept because a part that doesn't fit its section is found only in add, when reading has gone
	// further down.
	int line = 0;
};

struct Section {
	std::string name;
	double root = middleD;
	const Scale* scale = &scales[0];
	double tempo = 100, steps = 4;
	std::vector<Part> parts;

	// A beat is 60 / tempo seconds: tempo 100 with 4 steps to the beat makes a step of 0.15
	// seconds.
	double getStep() const { return 60 / tempo / steps; }
	double getLength() const
	{
		// The longest part decides, in steps.
		double length = 0;
		for (const Part& part : parts)
			length = std::max(length, part.phrase.length);
		return length;
	}
};

double getRoot(std::string_view name)
{
	constexpr std::string_view letters = "C D EF G A B"; // a place for each half tone
	const std::size_t place = name.empty() ? std::string_view::npos : letters.find(name[0]);
	// find also meets the blanks between the letters, so a name that begins with one must be
	// refused here.
	if (place == std::string_view::npos || name[0] == ' ')
		throw Failure("no tone '" + std::string(name) + "'");
	// The place of a letter is its distance from C, and D lies at 2, so this counts from D.
	const int halfTones = int(place) - 2 + (name.ends_with("#") ? 1 : 0) - (name.ends_with("b") ? 1 : 0);
	// What lies more than 6 half tones above D goes down an octave, which keeps roots between -5
	// and 6. A is 7 above and becomes 5 below, which is 220 Hz.
	return middleD * std::exp2((halfTones > 6 ? halfTones - 12 : halfTones) / 12.0);
}

/// The tone nearest to a deep drum's own that rests on the piece's first: itself or its fifth, in some octave. A drum
/// that rings beside the key sounds out of tune.
double tuneDrum(double hertz, double root)
{
	constexpr double lowest = 40, highest = 160; // above, no tone is heard; what is lower is air
	if (hertz < lowest || hertz > highest)
		return hertz;
	const double above = std::log2(hertz / root);
	const double fifth = 7 / 12.0;
	// Whole octaves away from the root are roots, and shifting by the fifth before and after
	// rounding finds the nearest fifth. With the root at 293.665, a drum of 100 Hz lies at -1.55:
	// the root at -2 is further off than the fifth at -1.42, so it is tuned to 110 Hz.
	const double toRoot = std::round(above), toFifth = std::round(above - fifth) + fifth;
	return root * std::exp2(std::abs(above - toRoot) < std::abs(above - toFifth) ? toRoot : toFifth);
}

const Scale* findScale(std::string_view name)
{
	for (const Scale& scale : scales)
		if (name == scale.name)
			return &scale;
	throw Failure("no scale '" + std::string(name) + "'");
}

/// Reads one piece after another; what stands before the first holds for all.
class ScoreReader {
public:
	// Only a reference is kept, so the phrases must outlive the reader.
	explicit ScoreReader(const Phrases& phrases) : phrases_(phrases) {}

	/// `line` is what a complaint is about; finishing a piece may find one further up.
	void begin(int number, std::string name, int& line)
	{
		const int here = line;
		// The piece before has to be laid out first, because the lines below overwrite the
		// sections and the order that finish reads.
		finish(line);
		line = here;
		piece_ = usual_;
		piece_.number = number;
		piece_.name = std::move(name);
		sections_ = {usualSection_};
		order_.clear();
		isOpen_ = true;
	}

	void read(std::string_view given, int line)
	{
		const std::string text = fill(given);
		// Kept with its phrases filled in, so a changed phrase also changes the text of the pieces
		// that use it.
		piece_.text += text + "\n";
		if (const std::size_t colon = text.find(':'); colon != std::string::npos) {
			sections_.back().parts.push_back(readPart(text.substr(0, colon), text.substr(colon + 1), line));
			return;
		}
		const std::vector<std::string> words = getWords(text);
		// A missing word reads as empty, so that getRoot and findScale complain about it
		// themselves.
		auto get = [&](std::size_t i) { return i < words.size() ? words[i] : std::string(); };
		auto number = [&] {
			// atof makes 0 of what isn't a number, so the test below refuses words as well as 0
			// and less.
			const double value = std::atof(get(1).c_str());
			if (value <= 0)
				throw Failure("'" + words[0] + "' wants a number");
			return value;
		};
		Section& section = sections_.back();
		if (words[0] == "tempo")
			section.tempo = number();
		else if (words[0] == "steps")
			section.steps = number();
		else if (words[0] == "volume")
			piece_.volume = number() / 100;
		else if (words[0] == "loop")
			piece_.loops = true;
		else if (words[0] == "scale") {
			section.root = getRoot(get(1));
			section.scale = findScale(get(2));
		} else if (words[0] == "section") {
			// The first "section" only names the section that is already there, as long as it has
			// no parts. Later ones start as a copy of the one before, with its tempo, steps and
			// scale but without its parts.
			if (!section.parts.empty() || !section.name.empty()) {
				// This may move the sections in memory, after which `section` must not be used;
				// hence back() is asked again below.
				sections_.push_back(section);
				sections_.back().parts.clear();
			}
			sections_.back().name = get(1);
		} else if (words[0] == "order")
			order_.assign(words.begin() + 1, words.end());
		else
			throw Failure("what is '" + words[0] + "'?");
		// Before the first piece nothing is open, and each setting is saved for begin to copy.
		if (!isOpen_) {
			usual_ = piece_;
			usualSection_ = sections_.back();
		}
	}

	void finish(int& line)
	{
		if (!isOpen_)
			return;
		isOpen_ = false;
		// Without an order each section plays once, as written. A section without a name is found
		// under the empty one.
		if (order_.empty())
			for (const Section& section : sections_)
				order_.push_back(section.name);
		for (const std::string& name : order_) {
			const auto section =
			    std::find_if(sections_.begin(), sections_.end(), [&](const Section& one) { return one.name == name; });
			if (section == sections_.end())
				throw Failure(piece_.name + ": no section '" + name + "'");
			add(*section, line);
		}
		if (piece_.events.empty())
			throw Failure(piece_.name + ": nothing sounds");
		pieces_.push_back(std::move(piece_));
	}

	std::vector<Piece> take() { return std::move(pieces_); }

private:
	// Puts the notes of a phrase in place of "$" and its name. The name is letters only, so in
	// "$a3" the 3 stays a tone. What was put in isn't searched again, so a phrase can't use
	// another.
	std::string fill(std::string_view text) const
	{
		std::string filled;
		for (std::size_t at = 0; at < text.size();) {
			const std::size_t sign = text.find('$', at);
			// Without a further sign the count is huge, and substr simply takes the rest.
			filled += text.substr(at, sign - at);
			if (sign == std::string_view::npos)
				break;
			std::size_t end = sign + 1;
			while (end < text.size() && std::isalpha((unsigned char)text[end]))
				++end;
			const auto phrase = phrases_.find(text.substr(sign + 1, end - sign - 1));
			if (phrase == phrases_.end())
				throw Failure("no phrase '" + std::string(text.substr(sign, end - sign)) + "'");
			filled += phrase->second;
			at = end;
		}
		return filled;
	}

	// The first word is the instrument; the others may stand in any order. "+1 50% x2 L30" behind
	// it means an octave up, half as loud, each step twice as long, and a pan of -0.3.
	static Part readPart(const std::string& head, const std::string& notes, int line)
	{
		Part part;
		part.line = line;
		double slower = 1;
		for (const std::string& word : getWords(head)) {
			if (!part.instrument) {
				part.instrument = findInstrument(word);
				if (!part.instrument)
					throw Failure("no instrument '" + word + "'");
				// The instrument's own place holds unless a later L or R replaces it.
				part.pan = part.instrument->pan;
			} else if (word.ends_with("%")) {
				part.level = std::atof(word.c_str()) / 100;
			} else if (word[0] == '+' || word[0] == '-') {
				part.octave = std::atoi(word.c_str());
			} else if (word[0] == 'x') {
				slower = std::atof(word.c_str() + 1);
			} else if (word[0] == 'L' || word[0] == 'R') {
				part.pan = std::atof(word.c_str() + 1) / (word[0] == 'L' ? -100 : 100);
			} else {
				throw Failure("what is '" + word + "'?");
			}
		}
		if (!part.instrument)
			throw Failure("a part begins with its instrument");
		part.phrase.append(readPhrase(notes), slower);
		return part;
	}

	// Adds one section behind what the piece already has. piece_.length may grow only at the end,
	// since getEvent adds it to the start of each tone.
	void add(const Section& section, int& line)
	{
		const double length = section.getLength(), step = section.getStep();
		for (const Part& part : section.parts) {
			const double own = part.phrase.length;
			int times = 1;
			if (piece_.loops) {
				// In a looping piece each part repeats until it fills the section, and must do so
				// exactly. In a section of 32 steps a part of 8 plays four times; one of 12 would
				// come to 36 and is refused.
				times = own > 0 ? int(std::lround(length / own)) : 0;
				if (std::abs(times * own - length) > 1e-6) {
					// The complaint should name the part's own line, not the one at which the
					// piece was finished.
					line = part.line;
					throw Failure(engine::format("%g steps don't go into the section's %g", own, length));
				}
			}
			for (int time = 0; time < times; ++time)
				for (const Tone& tone : part.phrase.tones)
					piece_.events.push_back(getEvent(section, part, tone, (time * own + tone.start) * step));
		}
		piece_.length += length * step;
	}

	Piece::Event getEvent(const Section& section, const Part& part, const Tone& tone, double start)
	{
		// Made from the place of the event and the number of the piece, so the same score gives
		// the same result each time, while equal tones still differ a little.
		const unsigned seed = unsigned(piece_.events.size()) * 7919 + unsigned(piece_.number) * 104729 + 1;
		// From -0.5 to just under 0.5, which moves the strength by up to 7 percent and the start
		// by up to 4 milliseconds.
		const double loose = double(seed % 997) / 997 - 0.5; // no player is a machine
		Piece::Event event{part.instrument, piece_.length + start, part.level, part.pan, {}};
		event.note = {tone.length * section.getStep(), 0, tone.strength * (1 + 0.14 * loose), tone.glides, seed};
		if (part.instrument->fixed > 0) {
			// For an instrument of fixed pitch the digit says how hard it is struck: 9 is full, 3
			// a third of it.
			event.note.strength *= tone.degree / 9.0;
			event.note.pitch =
			    tuneDrum(part.instrument->fixed, section.root) * std::exp2(part.octave + tone.halfTones / 12.0);
		} else {
			// In the scale "in", degree 7 takes the second step, 1, and adds an octave: 13 half
			// tones. Degrees start at 1, so the index can't be negative.
			const int halfTones =
			    section.scale->steps[(tone.degree - 1) % 5] + (tone.degree - 1) / 5 * 12 + tone.halfTones;
			event.note.strength *= 0.8;
			event.note.pitch = section.root * std::exp2(part.octave + part.instrument->octave + halfTones / 12.0);
		}
		// Tones at the very start stay exact. The others lie far enough in that the shift can't
		// take them below 0.
		if (event.start > 0.01)
			event.start += 0.008 * loose;
		return event;
	}

	const Phrases& phrases_;
	Piece usual_, piece_;
	Section usualSection_;
	// Holds one section from the start, so that back() is valid for settings before the first
	// piece.
	std::vector<Section> sections_{Section()};
	std::vector<std::string> order_;
	std::vector<Piece> pieces_;
	bool isOpen_ = false;
};

/// Puts file and line before what `work` complains about; it may name another line.
template <class Work>
void complainAt(const std::string& path, int line, Work work)
{
	try {
		// work gets this copy of the line by reference, so what it sets before it throws is what
		// the message shows.
		work(line);
	} catch (const Failure& failure) {
		throw Failure(path + ":" + std::to_string(line) + ": " + failure.what());
	}
}

/// Calls `take` for each line that says something.
template <class Take>
void forLines(std::string_view text, const std::string& path, Take take)
{
	int number = 0;
	for (const std::string& line : engine::split(text, "\n")) {
		// Counted before the test, so skipped lines, the empty ones and those that begin with "-",
		// still count.
		++number;
		if (const std::string_view said = engine::trim(line); !said.empty() && said[0] != '-')
			complainAt(path, number, [&](int& place) { take(said, place); });
	}
}

} // namespace

Phrases readPhrases(std::string_view text, const std::string& path)
{
	Phrases phrases;
	forLines(text, path, [&](std::string_view line, int&) {
		const std::size_t equals = line.find('=');
		if (equals == std::string_view::npos)
			throw Failure("a phrase is a name, '=' and its notes");
		// A name that comes twice keeps its last notes.
		phrases[std::string(engine::trim(line.substr(0, equals)))] = engine::trim(line.substr(equals + 1));
	});
	return phrases;
}

std::vector<Piece> readScores(std::string_view text, const std::string& path, const Phrases& phrases)
{
	ScoreReader reader(phrases);
	forLines(text, path, [&](std::string_view line, int& place) {
		if (std::isdigit((unsigned char)line[0])) {
			// In "12 Rain | tempo 90; loop" the number is 12, the name "Rain", and the rest is
			// read as two statements. Without a bar the whole line is the head. A missing blank is
			// npos, larger than any bar, and is refused.
			const std::size_t bar = std::min(line.find('|'), line.size()), space = line.find(' ');
			if (space > bar)
				throw Failure("a piece begins with its number and its name");
			reader.begin(engine::parseInt(line.substr(0, space)),
			             std::string(engine::trim(line.substr(space, bar - space))), place);
			line.remove_prefix(std::min(bar + 1, line.size()));
		}
		for (const std::string& said : engine::split(line, ";"))
			if (!engine::trim(said).empty())
				reader.read(engine::trim(said), place);
	});
	complainAt(path, 0, [&](int& place) { reader.finish(place); });
	return reader.take();
}

} // namespace content
