#pragma once
#include "game/base/NetStatus.h"
#include "game/base/Singleton.h"
#include "game/net/CrashController.h"

class StartUp;

// Begins a session of the game, leads through its start and tears everything down. What the session shares lies in the
// MainController beside it.
class Session : public SingletonBehaviour<Session> {
 public:
  static constexpr const char* START_SCENE = "StartScene";

  ::CrashController CrashController;

  Session();
  ~Session() override;

  void StartGame(const std::string& id);

  // The end of the session, and the screen that says why.
  void End(NetStatus status, const std::string& message = {});
  void ErrorDownload(const std::string& message);
  void OnFailDownloadBundle();

  void GiveUpStart();  // nothing more is started
  void Dispose();      // before the scene goes

  // What the start-up calls on its way.
  void BeginLoading();
  void FinishLoading();
  void IgnoreErrors() { errorsWhileLoading.End(); }  // they no longer end the session

  void OnCreate() override;
  void OnStart() override;

 private:
  Routine Begin();
  void OnLogLine(const LogLine& line);

  std::unique_ptr<StartUp> startUp;
  Subscription errorsWhileLoading;
};
