// Loads pictures in the background, one after the other, in the order in which they were added.
//
//     loader->addTextureFile(file, cell, {this, &List::pictureLoaded});
//     loader->loadStart();
//
// It needs no place on the stage. An owner that goes lets go of it at any time; a file that is on its way still
// arrives, but nobody hears of it.
#pragma once

#include "engine/graphics/Texture.h"
#include "engine/scene/Node.h"
#include "util/Game.h"

class TextureLoadAsync : public Node {
public:
	class FileData : public Object {
	public:
		const std::string& getFile() const { return file_; }
		int getTag() const { return tag_; }
		/// Null when the file can't be read.
		Texture* getTexture() const { return texture_; }

	private:
		friend class TextureLoadAsync;
		enum class State { waiting, loading, loaded };
		void arrived(Texture* texture);

		std::string file_;
		int tag_ = 0;
		State state_ = State::waiting;
		Callback<FileData*> loaded_;
		Ref<Texture> texture_;
		Ref<TextureLoadAsync> owner_; // while its file is on its way
	};

	static Ref<TextureLoadAsync> create();
	~TextureLoadAsync() override;

	/// False, and nothing is added, without a file or while it is loading.
	bool addTextureFile(const std::string& file, int tag, Callback<FileData*> loaded);
	/// False when it is loading already.
	bool loadStart();
	bool isLoadingComplete() const { return state_ == State::idle; }

	/// Drops all files, and calls back when none is on its way any more: at once, or when the last one has arrived.
	/// Callbacks of the files don't come any more.
	void remove(Callback<TextureLoadAsync*> removed = {});

private:
	enum class State { idle, loading, removing };

	void loadNext();
	void arrived(const FileData* file);
	void finishRemoving();

	std::vector<Ref<FileData>> files_;
	std::size_t next_ = 0;
	Ref<FileData> onItsWay_;
	State state_ = State::idle;
	Callback<TextureLoadAsync*> removed_;
};
