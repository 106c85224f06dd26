/*
 * Checks the words of a look against the vocabulary and splits them into parts. The vocabulary is
 * plain text that becomes a set of entries such as "eyes:bright", in the same spelling a look
 * uses. Parts takes any word without a check, so a misspelt one is noticed only by calling
 * findUnknownPart on the same look.
 */
#include "content/maker/warlords/Person.h"

#include <set>
#include <sstream>

namespace content {

namespace {

/// All that the drawing code knows, as content/README.md lists it: words that stand alone, and the parts of each kind.
const char* const vocabulary = R"(
man woman young old child knit lined blush flushed plate redshaft coat beads flip
skin: fair warm tan pale red
jaw: firm slim fine broad gaunt round
eyes: sharp fierce calm bright gentle narrow round wide closed smile wink
iris: brown blue green amber red
brows: thick thin angry flame bushy round sad short
nose: straight small long broad hook
mouth: firm soft smile laugh shout smirk grit frown
scar: brow eye cheek cross
paint: eyes cheeks
patch: left right
hair: long princess wavy wild ponytail high twin bob bun topknot pate short bald none
tint: black brown red gold blue silver white gray
flower: red white
beard: full long wild thick curl droop noble goatee chin fork stubble
mask: iron fox demon noh
helmet: ribbed smooth wide tall peach shell hat straw cowl ninja band crown eboshi none
crest: horns longhorns moon slantmoon halfmoon sun rays antlers flame fan butterfly dragonfly wings swords clanmon
crest: maple waves sign spade ball
side: bullhorns antlers feathers ears plume
cord: red white violet blue gold
band: red white clan
armour: laced plates scales smooth western robe
lacquer: black red gold white blue brown green violet clan
cloth: waves scales hemp checks stripes arrows clouds blossoms tortoise diamonds
sode: large
fur: brown white tiger
scarf: red white clan
weapon: spear cross sickle halberd trident katana great bow gun club axe fan warfan staff baton kunai scroll none
back: flag flags arrows blades drum halo cape balloon
friend: hawk crow owl cat
scene: plain sun rays mountain waves pine bamboo maple cherry snow castle fire storm night flags
)";

// `kind` starts empty on each line and keeps its colon: "woman" goes in bare, "bright" after
// "eyes:" as "eyes:bright". A kind that goes on in a second line, as crest does, must therefore be
// named again there.
std::set<std::string, std::less<>> readVocabulary()
{
	std::set<std::string, std::less<>> known;
	std::istringstream lines(vocabulary);
	for (std::string line; std::getline(lines, line);) {
		std::istringstream words(line);
		std::string kind;
		for (std::string word; words >> word;)
			if (word.ends_with(':'))
				kind = word;
			else
				known.insert(kind + word);
	}
	return known;
}

} // namespace

std::string findUnknownPart(std::string_view look)
{
	// Built at the first call and kept for the later ones.
	static const std::set<std::string, std::less<>> known = readVocabulary();
	std::istringstream words{std::string(look)};
	for (std::string word; words >> word;)
		if (!known.contains(word) && !word.starts_with("sign:")) // that is any letter
			return word;
	// Can't be mistaken for a word, since the stream never yields an empty one.
	return "";
}

Parts::Parts(std::string_view words)
{
	std::istringstream list{std::string(words)};
	for (std::string word; list >> word;) {
		const std::size_t colon = word.find(':');
		// "eyes:bright" becomes "eyes" with "bright", and a flag such as "woman" becomes a key
		// with an empty value. If a kind comes twice, the later word wins.
		words_[word.substr(0, colon)] = colon == std::string::npos ? "" : word.substr(colon + 1);
	}
}

// `usual` is for a kind that is absent; a flag that is present gives "".
std::string Parts::get(std::string_view kind, std::string_view usual) const
{
	auto word = words_.find(kind);
	return std::string(word == words_.end() ? usual : std::string_view(word->second));
}

} // namespace content
