#pragma once
#include "game/config/CutSceneDB.h"
#include "game/features/tutorials/BaseTutorial.h"

// A scene that plays, one way or the other. When it closes it gives its awards and leads on.
class CutScene : public Living {
 public:
  Event<> OnClose;

  CutScene(const CutSceneData& data, int dialogue) : Data(data), Phrases(data.Dialog[size_t(dialogue) % data.Dialog.size()].Phrases) {}
  virtual ~CutScene() = default;

  const CutSceneData& Data;
  const std::vector<CutSceneData::CutScenePhrase>& Phrases;

  virtual void Init() = 0;  // it begins
  virtual void Close();

  // What follows, once it has been seen; null if nothing does.
  static std::shared_ptr<BaseTutorial> SelectTutor(const CutSceneData& data);

 protected:
  bool StartTutor();

 private:
  bool isClosed = false;
};

// In the dialogue window.
class GeneralCutScene : public CutScene {
 public:
  using CutScene::CutScene;
  void Init() override;
};
