/*
 * Works through a list of files with one texture request at a time; each arrival calls the file's
 * callback and then asks for the next. The file on its way holds the loader, which therefore
 * outlives its owner until the texture has come.
 */
#include "Classes/kamostudioUtil/TextureLoadAsync.h"

Ref<TextureLoadAsync> TextureLoadAsync::create()
{
	return make<TextureLoadAsync>();
}

TextureLoadAsync::~TextureLoadAsync()
{
	if (!files_.empty())
		LOG_DEBUG("assert call TextureLoadAsync::remove(NULL, NULL)");
}

bool TextureLoadAsync::addTextureFile(const std::string& file, int tag, Callback<FileData*> loaded)
{
	if (file.empty() || state_ != State::idle)
		return false;
	const Ref<FileData> entry(new FileData);
	entry->file_ = file;
	entry->tag_ = tag;
	entry->loaded_ = std::move(loaded);
	files_.push_back(entry);
	return true;
}

bool TextureLoadAsync::loadStart()
{
	if (state_ != State::idle)
		return false;
	state_ = State::loading;
	next_ = 0;
	loadNext();
	return true;
}

void TextureLoadAsync::loadNext()
{
	// Files from an earlier round stay in the list and are skipped here.
	while (next_ < files_.size() && files_[next_]->state_ != FileData::State::waiting)
		++next_;
	if (next_ == files_.size()) {
		state_ = State::idle;
		return;
	}
	onItsWay_ = files_[next_++];
	onItsWay_->state_ = FileData::State::loading;
	onItsWay_->owner_ = this;
	textures::loadInBackground(onItsWay_->file_, {onItsWay_, &FileData::arrived});
}

void TextureLoadAsync::FileData::arrived(Texture* texture)
{
	const Ref<TextureLoadAsync> owner = std::exchange(owner_, nullptr);
	// Marked before the callback, so that a remove() from inside it finds nothing on its way and
	// finishes at once.
	state_ = State::loaded;
	texture_ = texture;
	std::exchange(loaded_, {})(this);
	owner->arrived(this);
}

void TextureLoadAsync::arrived(const FileData* file)
{
	if (file != onItsWay_) // its own callback has emptied the list, and may have begun another one
		return;
	onItsWay_ = nullptr;
	if (state_ == State::removing)
		finishRemoving();
	else if (getOwnerCount() > 1) // somebody besides the file that has just come
		loadNext();
}

void TextureLoadAsync::remove(Callback<TextureLoadAsync*> removed)
{
	// The callback at the end may drop the last other reference to the loader.
	const Ref<TextureLoadAsync> alive(this);
	state_ = State::removing;
	removed_ = std::move(removed);
	std::erase_if(files_, [](const Ref<FileData>& file) {
		file->loaded_ = {};
		return file->state_ != FileData::State::loading;
	});
	if (files_.empty())
		finishRemoving();
}

void TextureLoadAsync::finishRemoving()
{
	files_.clear();
	onItsWay_ = nullptr;
	// Idle before the callback, which may then add files and start again.
	state_ = State::idle;
	std::exchange(removed_, {})(this);
}
