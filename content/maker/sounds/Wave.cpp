/*
 * Mixes the events of a piece into samples and encodes samples as WAV or Ogg Vorbis. render adds
 * up the played tones by start and pan, sends a share of them through one Room, adds the echo, and
 * then folds the end over the start or trims it. Loudness is set last, because folding and
 * trimming change what getLoudness measures. scale keeps samples within 0.94, so they fit the 16
 * bits of toWav.
 */
#include "content/maker/sounds/Wave.h"

#include "content/maker/Plan.h"
#include "content/maker/sounds/Room.h"
#include "content/maker/sounds/Score.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <numbers>
#include <ogg/ogg.h>
#include <vorbis/vorbisenc.h>

namespace content {

namespace {

constexpr double quiet = 0.012;          // of the peak; what comes after it only holds up the music behind a jingle
constexpr double fadeLength = 0.4;       // seconds, up to there
constexpr double shortLength = 8;        // seconds; above, the loudness of the whole counts
constexpr double longestEcho = 4;        // seconds
constexpr double soft = 0.7, top = 0.94; // between them, peaks are rounded off

double roundOff(double x)
{
	const double size = std::abs(x);
	// tanh goes on from 0.7 with the same slope and never passes 0.94, so there is no kink: 1.0
	// comes out at about 0.904.
	return size <= soft ? x : std::copysign(soft + (top - soft) * std::tanh((size - soft) / (top - soft)), x);
}

void scale(Wave& wave, double by)
{
	for (std::vector<float>* side : {&wave.left, &wave.right})
		for (float& sample : *side)
			sample = float(roundOff(sample * by));
}

double getPeak(const Wave& wave)
{
	float peak = 0;
	for (const std::vector<float>* side : {&wave.left, &wave.right})
		for (float sample : *side)
			peak = std::max(peak, std::abs(sample));
	return peak;
}

void cutSilence(Wave& wave)
{
	const double least = getPeak(wave) * quiet;
	std::size_t end = wave.getLength();
	// Both sides must be quiet before a sample goes. The comparison is strict, so a wholly silent
	// wave, whose limit is 0, keeps its length.
	while (end > 1 && std::abs(wave.left[end - 1]) < least &&
	       (wave.right.empty() || std::abs(wave.right[end - 1]) < least))
		--end;
	// At most a quarter of the sound, so that short ones keep their body: 0.8 seconds fade over
	// 0.2.
	const std::size_t fade = std::min(end / 4, std::size_t(fadeLength * soundRate));
	for (std::vector<float>* side : {&wave.left, &wave.right})
		if (!side->empty()) {
			side->resize(end);
			// Counts back from the end, where the last sample becomes 0.
			for (std::size_t i = 0; i < fade; ++i)
				(*side)[end - 1 - i] *= float(i) / float(fade);
		}
}

} // namespace

Wave render(const Piece& piece, int channels, double loudness)
{
	const std::size_t length = std::size_t(std::lround(piece.length * soundRate));
	// Leaves space for what rings on after the piece; tones that last even longer are cut off by
	// the loop below.
	const std::size_t whole = length + std::size_t(longestEcho * soundRate);
	std::vector<float> sides[2], sent[2];
	for (int side : {0, 1})
		for (std::vector<float>* line : {&sides[side], &sent[side]})
			line->resize(whole);
	for (const Piece::Event& event : piece.events) {
		const std::vector<float> heard = play(*event.instrument, event.note);
		const std::size_t start = std::size_t(std::max(0.0, event.start) * soundRate);
		// A pan from -1 to 1 becomes an angle from 0 to a quarter turn. The squares of cosine and
		// sine add up to 1, so a tone keeps its power wherever it stands; in the middle each side
		// gets 0.707.
		const double angle = (event.pan + 1) * std::numbers::pi / 4, level = event.level * event.instrument->level;
		const float gains[] = {float(level * std::cos(angle)), float(level * std::sin(angle))};
		const float room = float(event.instrument->room);
		for (std::size_t i = 0; i < heard.size() && start + i < whole; ++i)
			for (int side : {0, 1}) {
				const float sample = heard[i] * gains[side];
				sides[side][start + i] += sample;
				sent[side][start + i] += sample * room;
			}
	}

	// One room for the whole piece: it remembers earlier frames, so they must pass in order,
	// silent ones too.
	Room room;
	Wave wave;
	wave.left.resize(whole);
	if (channels == 2)
		wave.right.resize(whole);
	for (std::size_t i = 0; i < whole; ++i) {
		const auto [left, right] = room.pass(sent[0][i], sent[1][i]);
		const float l = float(sides[0][i] + 0.42 * left), r = float(sides[1][i] + 0.42 * right);
		// For one channel the factor 0.707 brings a tone from the middle, 0.707 on each side, back
		// to 1.
		if (channels == 2)
			wave.left[i] = l, wave.right[i] = r;
		else
			wave.left[i] = (l + r) * float(std::numbers::sqrt2 / 2);
	}

	if (piece.loops) {
		for (std::vector<float>* side : {&wave.left, &wave.right})
			if (!side->empty()) {
				// The remainder lets an end longer than the piece wrap round more than once: 4
				// seconds behind a piece of 3 fill it once and then its first second again. length
				// must be above 0 here.
				for (std::size_t i = length; i < whole; ++i)
					(*side)[(i - length) % length] += (*side)[i];
				side->resize(length);
			}
	} else {
		cutSilence(wave);
	}
	// A short knock can't be as loud as a long tone: its peak comes first.
	const double wish = std::pow(10, (loudness - getLoudness(wave, piece.length < shortLength)) / 20);
	// The smaller gain wins: the one that reaches the loudness, or the one that brings the peak to
	// 1. The floor of 1e-6 avoids dividing by 0 in silence. The volume multiplies afterwards, so
	// 0.5 halves the gain in either case.
	scale(wave, std::min(wish, 1 / std::max(getPeak(wave), 1e-6)) * piece.volume);
	return wave;
}

std::string toWav(const Wave& wave)
{
	const std::uint32_t channels = std::uint32_t(wave.getChannels());
	std::vector<std::int16_t> samples;
	// Samples alternate left and right, frame by frame. They must lie between -1 and 1, or they
	// won't fit 16 bits.
	for (std::size_t i = 0; i < wave.getLength(); ++i)
		for (std::uint32_t side = 0; side < channels; ++side)
			samples.push_back(std::int16_t(std::lround((side ? wave.right : wave.left)[i] * 32767)));
	const std::uint32_t size = std::uint32_t(samples.size() * 2);
	std::string file;
	// Writes a value as it lies in memory, so its type sets the width of the field, and the
	// machine must be little-endian as WAV is.
	auto put = [&](auto value) { file.append(reinterpret_cast<const char*>(&value), sizeof value); };
	file += "RIFF";
	// Behind this field come 4 bytes of "WAVE", 24 of format and 8 of data header, 36 in all, and
	// then the samples.
	put(size + 36);
	file += "WAVEfmt ";
	put(std::uint32_t(16));
	put(std::uint16_t(1));
	put(std::uint16_t(channels));
	put(std::uint32_t(soundRate));
	put(std::uint32_t(soundRate * channels * 2));
	put(std::uint16_t(channels * 2));
	put(std::uint16_t(16));
	file += "data";
	put(size);
	file.append(reinterpret_cast<const char*>(samples.data()), size);
	return file;
}

std::string toOgg(const Wave& wave, double quality)
{
	vorbis_info info;
	vorbis_info_init(&info);
	// The library counts quality up to 1 where ours goes up to 10.
	if (vorbis_encode_init_vbr(&info, wave.getChannels(), soundRate, float(quality / 10)) != 0)
		throw Failure("Vorbis can't be encoded in this quality");
	vorbis_comment comment;
	vorbis_comment_init(&comment);
	vorbis_dsp_state coder;
	vorbis_analysis_init(&coder, &info);
	vorbis_block block;
	vorbis_block_init(&coder, &block);
	ogg_stream_state stream;
	ogg_stream_init(&stream, 1);

	std::string file;
	ogg_page page;
	// Takes pages until there are none. With ogg_stream_pageout only full pages come;
	// ogg_stream_flush also forces out a part-filled one.
	auto write = [&](auto next) {
		while (next(&stream, &page) != 0) {
			file.append(reinterpret_cast<const char*>(page.header), std::size_t(page.header_len));
			file.append(reinterpret_cast<const char*>(page.body), std::size_t(page.body_len));
		}
	};
	ogg_packet packets[3];
	vorbis_analysis_headerout(&coder, &comment, &packets[0], &packets[1], &packets[2]);
	for (ogg_packet& packet : packets)
		ogg_stream_packetin(&stream, &packet);
	// The sound must begin on a page of its own, so the three headers are flushed first.
	write(ogg_stream_flush);

	constexpr std::size_t portion = 4096;
	for (std::size_t at = 0;;) {
		// Becomes 0 once all samples are in; that last round still runs, to end the stream and
		// collect the remaining blocks.
		const std::size_t many = std::min(portion, wave.getLength() - at);
		if (many > 0) {
			float** room = vorbis_analysis_buffer(&coder, int(many));
			for (int side = 0; side < wave.getChannels(); ++side)
				std::copy_n((side ? wave.right : wave.left).begin() + std::ptrdiff_t(at), many, room[side]);
		}
		vorbis_analysis_wrote(&coder, int(many)); // 0 says that this is all
		while (vorbis_analysis_blockout(&coder, &block) == 1) {
			vorbis_analysis(&block, nullptr);
			vorbis_bitrate_addblock(&block);
			ogg_packet packet;
			while (vorbis_bitrate_flushpacket(&coder, &packet) != 0) {
				ogg_stream_packetin(&stream, &packet);
				write(ogg_stream_pageout);
			}
		}
		if (many == 0)
			break;
		at += many;
	}
	write(ogg_stream_flush);
	// Cleared in the reverse order of their making, as the coder still refers to info.
	ogg_stream_clear(&stream);
	vorbis_block_clear(&block);
	vorbis_dsp_clear(&coder);
	vorbis_comment_clear(&comment);
	vorbis_info_clear(&info);
	return file;
}

} // namespace content
