/*
 * Starts the game step by step, from the loading screen to the windows that greet the player.
 * RunStartUp walks the table in StartUpSteps, and the steps hand their results on through one
 * StartUp: the profile, the result of the database and a failed download. A step that cannot go on
 * first tells the player why through the Session and then calls GiveUp, which the runner checks
 * after each step it has run. The order of the table is part of the logic, as many steps use what
 * an earlier one has stored or initialised.
 */
#include "game/base/StartUp.h"

#include "engine/scene/Template.h"
#include "game/assets/AudioController.h"
#include "game/assets/HaulProcessor.h"
#include "game/assets/ResourcesManager.h"
#include "game/assets/SpriteCache.h"
#include "game/base/DebugController.h"
#include "game/base/DeviceUtils.h"
#include "game/base/LaunchLink.h"
#include "game/base/MainController.h"
#include "game/city/loading/BundleSet.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/net/NetworkController.h"
#include "game/profile/ClientVars.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/start/HideApplicationController.h"
#include "game/start/PingCanvas.h"
#include "game/start/Session.h"
#include "game/start/Tables.h"
#include "game/ui/MessageController.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr const char* BUILDINGS = "entity/building.ubndl";

// For entries that are there for their tag, and so for the pause that follows it.
void Nothing(StartUp&) {}

void OpenLoadingScreen(StartUp& start) {
  start.main.LoaderManager().ShowFirstLoadScreen();
  start.main.LoaderManager().SetProgress(LoadingPoint::MainController1, 3);
}

// Pictures of this screen get around, and all of the id would open the city to whoever reads it.
void ShowPlatformId(StartUp& start) {
  const std::string& id = start.main.PlatformId();
  // Only the end of the id is shown. Once the server has answered, ShowPlayerId puts the player's
  // number in its place.
  if (!id.empty()) return start.main.LoaderManager().SetPlayerId(DeviceUtils::EndOf(id));
  // The server could not know who plays, and the loading screen would stay for ever.
  Session::Instance()->End(NetStatus::ClientExceptionOnInit, "the device has no id");
  // The runner sees this before it sets the tag, so a device without an id never gets as far as
  // InitSession.
  start.GiveUp();
}

// Several languages of the game may share one code of the server: both kinds of Chinese become
// "zh", and Longlish becomes "en". A language without a case of its own is reported and served in
// English, so the session can still open.
const char* ServerCode(Language language) {
  switch (language) {
    case Language::English:
    case Language::Longlish: return "en";
    case Language::French: return "fr";
    case Language::German: return "de";
    case Language::Russian: return "ru";
    case Language::Spanish: return "es";
    case Language::Italian: return "it";
    case Language::Portuguese: return "pt";
    case Language::Chinese:
    case Language::ChineseTraditional: return "zh";
    case Language::Japanese: return "ja";
    case Language::Korean: return "ko";
    default: Report::Error("enum value mapping not implemented"); return "en";
  }
}

Routine InitSession(Ref<StartUp> start) {
  auto& net = *NetworkController::Instance();
  const std::string& link = LaunchLink::Given;
  // Passes on what follows the first question mark: "open?a=1&b=2" gives "a=1&b=2". Without a
  // question mark nothing is passed on. This comes before the session is opened.
  if (auto query = link.find('?'); query != link.npos) start->main.LaunchedWithCustomParams(link.substr(query + 1));
  net.Init();
  PingCanvas::Instance()->Init(net);
  auto& testDate = DebugController::Instance().TestDateTime;
  auto session = net.InitSession(start->main.PlatformId(), ServerCode(Localization::CurrentLanguage()), testDate);
  // The steps below read start->profile without a check. They may, because an empty answer gives
  // up here and the runner goes no further.
  start->profile = co_await session;
  if (!start->profile) start->GiveUp();  // the network has set its status already
}

void SetReportErrors(StartUp& start) {
  const Json* player = start.profile->Find("player");
  auto* object = player ? player->As<Json::Object>() : nullptr;
  const Json* isOff = object ? object->Find("not_report_engine_errors") : nullptr;
  // Reporting stays on unless the flag is there and is a true boolean. A missing player, a missing
  // flag or a value of another type all leave it on.
  Session::Instance()->CrashController.ReportErrors = !(isOff && isOff->AsBool() && *isOff->AsBool());
}

Routine InitBundles(Ref<StartUp> start) {
  // Only notes the message. CheckDownloads acts on it in the next step, when InitResources is
  // done; if several downloads fail, the last message stays. The captured Ref goes along with the
  // callback.
  auto onFail = [start](const std::string& message) { start->downloadFailure = message; };
  co_await BundleManager::Instance().InitResources(onFail);
}

void CheckDownloads(StartUp& start) {
  if (start.downloadFailure) {
    Session::Instance()->ErrorDownload(*start.downloadFailure);
    start.GiveUp();
    return;
  }
  // Subscribed only when the first downloads have succeeded, so their failure is told once, by the
  // lines above. Later failures go to the Session, which decides whether they matter.
  BundleManager::Instance().OnFailDownloadBundle.On(&*Session::Instance(), &Session::OnFailDownloadBundle);
}

void PreorderBundles(StartUp&) {
  // Asks for both early, well before PrepareBuildings and PreloadAnimations want them.
  for (auto* name : {BUILDINGS, "entity/brm_animations_tractor.ubndl"}) BundleManager::Instance().PreorderPrepareBundle(name);
}

Routine PrepareBuildings(Ref<StartUp> start) {
  BundlePreparer* buildings = BundleManager::Instance().PrepareBundle(BUILDINGS);
  // Without a preparer there is nothing to wait for, and the start goes on.
  if (!buildings) co_return;
  co_await *buildings;
  // The end of the wait does not mean success: only a bundle that is really there does.
  if (BundleManager::Instance().FindBundleItem(BUILDINGS)->Bundle) co_return;
  Session::Instance()->ErrorDownload("the buildings have not come");  // a city without houses looks as if all were lost
  start->GiveUp();
}

// Nothing waits for these: they come beside the other steps.
void PreloadAnimations(StartUp&) { BundleManager::Instance().PrepareBundle("entity/brm_animations_tractor.ubndl"); }

Routine PrepareBundles(Ref<StartUp> start) {
  std::vector<std::string> forced;
  // Read without Required, unlike the server's time: the profile need not name any bundles.
  JsonReader(*start->profile, Path())("forceBundleNames", forced);
  co_await BundleSet::PrepareBundlesForProfile(std::move(forced));
}

void ShowHaulProgress(StartUp&) {
  Templates::Instantiate("Prefabs/UI/Loaders/HaulProgressUi", &UIController::Instance()->BundleLoadLayer().Object());
}

void ReachSecondPoint(StartUp& start) { start.main.LoaderManager().SetProgress(LoadingPoint::MainController2, 2); }
void ReachThirdPoint(StartUp& start) { start.main.LoaderManager().SetProgress(LoadingPoint::MainController3, 1); }

void CreateTimeManager(StartUp& start) {
  int64_t serverTime = 0;
  // The root of the path carries the name "profile", so that an error about a missing time can say
  // where it was looked for.
  Path profile{nullptr, "profile"};
  JsonReader(*start.profile, profile)("serverTime", serverTime, Required);
  // The report setting is handed on as a pointer, which is null when the profile does not have it.
  start.main.SetServerTime(serverTime, start.profile->Find("enableStartSessionReport"));
}

void ReadContentSettings(StartUp& start) {
  const Json* settings = start.profile->Find("outerSite");
  // Thrown from a step while the game loads, so Do passes it on and the start ends here.
  if (!settings) throw DataError("profile.outerSite", "is missing");
  OuterSite::Init(*settings);
}

void PreorderConfigs(StartUp&) {
  // Orders the database and the texts ahead of the steps that need them, DataBaseController.Init
  // and Localization.SyncLanguage.
  HaulProcessor::PreorderPrepareConfig("configs.db");
  HaulProcessor::PreorderPrepareConfig(Localization::GetAssetName(Localization::GetServedLanguage()));
}

// Opening, awaiting and checking the database are three entries, so each has its own tag and the
// loading screen gets a frame between them. The opening step must come first, as it is the one
// that sets start->database.
Routine AwaitDatabase(Ref<StartUp> start) { co_await start->database; }

void CheckDatabase(StartUp& start) {
  // The wait ends on failure too, so the result has to be looked at before the profile steps read
  // the configuration.
  if (start.database.Result()) return;
  Session::Instance()->End(NetStatus::ConfigsLoadError);
  start.GiveUp();
}

Routine SyncLanguage(Ref<StartUp> start) {
  try {
    Routine sync = Localization::SyncLanguage();
    // Awaited inside the try, so that a failure during the download is caught here as well as one
    // at its beginning. It becomes a download error with a screen, not an exception on the way
    // through the runner.
    co_await std::move(sync);
  } catch (const std::exception& error) {
    Session::Instance()->ErrorDownload(error.what());
    start->GiveUp();
  }
}

void ShowPlayerId(StartUp& start) {
  auto id = NetworkController::Instance()->PlayerId();
  // With no player number an empty text replaces the part of the device id shown until now.
  start.main.LoaderManager().SetPlayerId(id ? std::to_string(*id) : "");
}

// The sounds follow the camera, the windows and what the player wants to hear.
Routine InitAudio(Ref<StartUp> start) {
  start->main.LoaderManager().FireDownloadingTitleChanged(Localization::Loc("#MOBILE_DOWNLOADING") + " " +
                                                          Localization::Loc("#MOBILE_DOWNLOADING_AUDIO"));
  auto& audio = *AudioController::Instance();
  // The resources come first: the handlers below may play a sound as soon as they are subscribed.
  co_await audio.LoadResources();

  auto& settings = Player::Settings();
  // The subscriptions report only later changes, so the present settings are applied by hand.
  // Without this the saved choice would not count until the player changed it. The zoom below is
  // treated the same way.
  audio.OnMusicChange(settings.Music());
  audio.OnSoundChange(settings.Sound());
  settings.OnMusicChange.On(&audio, &AudioController::OnMusicChange);
  settings.OnSoundChange.On(&audio, &AudioController::OnSoundChange);

  Player::Currencies().OnCollected.On(&audio, &AudioController::CollectItem);

  // Needs the map, the windows and the player's profile, so this step has to stay behind
  // MapController.Init, UIController.Init and ProfileController.Init.
  auto& camera = *MapController::Instance()->CameraBehaviour;
  camera.OnZoomChanged.On(&audio, &AudioController::OnZoomChanged);
  audio.OnZoomChanged(camera.GetCurrentZoom());

  auto& windows = Windows();
  // The lambda drops the window, as the sound does not depend on which one has opened.
  windows.OnWindowOpened.On(&audio, [&audio](BaseWindow*) { audio.OnWindowOpened(); });
  windows.OnLastWindowClosed.On(&audio, &AudioController::OnLastWindowClosed);
}

void LetFilledShopsCloseMessages(StartUp&) {
  auto& messages = *MessageController::Instance();
  Player::Events().OnFillShop.On(&messages, [&messages](int) { messages.PlayCloseAllMessages(); });
}

void InitTooltips(StartUp&) { MapController::Instance()->Object().Add<TooltipController>().Init(); }

Routine LoadHome(Ref<StartUp>) {
  auto& maps = *MapController::Instance();
  auto& debug = DebugController::Instance();
  // A debug setting can send the player to a chosen location; otherwise the map picks the first
  // one itself.
  Running load = debug.setStartLocation ? maps.LoadLocation(debug.StartLocation, false) : maps.InitialLoadLocation();
  co_await load;
  // Another load may have taken its place.
  Routine there = Until([] { return !MapController::Instance()->Map->CurrentLocationRxProperty().Value().location.empty(); });
  co_await std::move(there);
}

}  // namespace

// A tag tells the player, the server and every error how far the start has come; the next step then follows a frame later.
const std::vector<Step<StartUp>>& StartUpSteps() {
  // An entry has a name, perhaps a function and perhaps a tag. BeginLoading stands first so that
  // exceptions in the later steps are noticed. The steps that read the profile stand behind
  // InitSession, and those that read the configuration behind the check of the database.
  static const auto steps = StepOf<StartUp>::FillIn({
      {"MainController.BeginLoading", [](StartUp&) { Session::Instance()->BeginLoading(); }},
      {"SupportController.SetPlatformId"},
      {"SpriteCache.DeleteExpiredByTime", [](StartUp&) { SpriteCache::DeleteExpiredByTime(SpriteCacheType::Avatars); }},
      {"ResourcesManager.Init", [](StartUp&) { ResourcesManager::Instance()->Init(); }},
      {"LoaderManager.StartLoad", OpenLoadingScreen, "m1"},
      {"LoaderManager.SetPlayerId", ShowPlatformId, "m1.1"},
      {"NetworkController.InitSession", InitSession},
      {"TimeManager", CreateTimeManager},  // before any time passes: the answer tells the server's
      {"Analytics.TrackInternetReachability", "m1.2"},
      {"CrashController.ReportErrors", SetReportErrors},
      {"OuterSite.Init", ReadContentSettings},
      {"BundleManager.InitResources", InitBundles},
      {"BundleManager.OnFailDownloadBundle", CheckDownloads, "m1.3"},
      {"HaulProgressUi", ShowHaulProgress},
      {"BundleManager.PreorderPrepareBundle", PreorderBundles},
      {"HaulProcessor.PreorderPrepareConfig", PreorderConfigs},
      {"LoaderManager.SetProgress", ReachSecondPoint, "m2"},
      {"LoaderManager.SetTag", [](StartUp& start) { start.main.LoaderManager().SetTag("m2.1"); }},
      {"MapController.Init", [](StartUp&) { MapController::Instance()->Init(); }, "m3"},
      {"ViewHelper.PreparePreloadAnimations", PrepareBuildings},
      {"ViewHelper.PreloadAnimations", PreloadAnimations},
      {"UIController.Init", [](StartUp&) { UIController::Instance()->Init(); }, "m10"},
      {"", Nothing, "m10.1"},
      {"DataBaseController.Init", [](StartUp& start) { start.database = DataBaseController::Instance().Init(); }, "m10.2"},
      {"DataBaseController.Init: result", AwaitDatabase, "m10.3"},
      {"DataBaseController.Init: check", CheckDatabase, "m10.7"},
      {"Localization.SyncLanguage", SyncLanguage, "m11"},
      {"BillingController.Init", "m11.1"},
      {"PurchaseUiController", "m12"},
      {"ProfileController.Init", [](Ref<StartUp> start) { return LoadProfile(start->profile); }, "m12.05"},
      {"", Nothing, "m12.1"},
      {"BundleSet.PrepareBundlesForProfile", PrepareBundles, "m12.2"},
      {"SupportController.Init", "m13"},
      {"LoaderManager.SetPlayerId", ShowPlayerId},
      {"Analytics.Init", "m14"},
      {"AudioController.Init", InitAudio, "m14.1"},
      {"TooltipController.Init", InitTooltips, "m15"},
      {"MapController.InitialLoadLocation", LoadHome},
      {"LoaderManager.SetProgress", ReachThirdPoint, "m16"},
      {"", Nothing, "m17"},
      {"MessageController.Init", LetFilledShopsCloseMessages, "m19"},
      {"", Nothing, "m20"},

      // The game is loaded. All of the following happens within one frame.
      {"DataBaseController.StartExecuting", [](StartUp&) { DataBaseController::Instance().StartExecuting(); }},
      {"MainController.OnGameLoaded", [](StartUp&) { Session::Instance()->FinishLoading(); }},
      {"WindowManager.ShowWindowsInQueue", [](StartUp&) { Windows().ShowWindowsInQueue(); }},
      {"CashConversionWindow.Init"},
      {"HideApplicationController.Init", [](StartUp&) { HideApplicationController::Instance()->Init(); }},
      {"TutorialController.Init"},
      {"QuestManager.CheckPotentialUpgrades"},
      {"PrivacyPolicyWindow"},
      {"TutorialController.StartFirstStartTutorialIfNotFinished"},
      {"DailyBonusWindow.AddWindowToQueue"},
      {"NewsController.ShowWindow"},
      {"LeaderboardsController.StartTracking"},
      {"PromotionsController.ShowWindows"},
      {"BillingController.ProcessPendingPurchases"},
      {"InTimeTutorialController.Init"},
      {"ParticleController.Init"},
      {"RateAppController.Init"},
      {"PurchaseUiController.StartTracking"},
      {"NotificationsController.Init"},
      {"SocialController.OnGameLoad", "m100"},
  });
  return steps;
}

static bool IsHidden(std::string_view step) {
  auto& debug = DebugController::Instance();
  // The names must match the table letter for letter: a step renamed only there would no longer be
  // hidden. The daily bonus has a switch of its own and also obeys the general one, which hides
  // the other three. A hidden step is skipped together with its tag.
  if (step == "DailyBonusWindow.AddWindowToQueue") return debug.HideDailyBonus || debug.HideStartWindows;
  return debug.HideStartWindows &&
         (step == "PrivacyPolicyWindow" || step == "NewsController.ShowWindow" || step == "LeaderboardsController.StartTracking");
}

// What fails while the game loads ends the session. Once it has loaded, the others still need their turn.
static void Do(const Step<StartUp>& step, StartUp& start) {
  try {
    // Guards only the call. Steps that wait are not covered, so they belong before
    // MainController.OnGameLoaded, where an error may still end the start.
    step.call(start);
  } catch (...) {
    if (!start.main.IsGameLoaded()) throw;
    Report::Error(std::current_exception(), step.name);
  }
}

// For each step the order is call, wait, check for the end, tag. A start that is given up during a
// wait stops when that wait is over, and the tag of the failed step is not set, so the last tag
// names the last step that got through.
Routine RunStartUp(Ref<StartUp> start) {
  MainController& main = start->main;
  for (auto& step : StartUpSteps()) {
    if (IsHidden(step.name)) continue;
    if (step.call) Do(step, *start);
    if (step.wait) {
      Routine work = step.wait(start);
      co_await std::move(work);
    }
    if (start->IsOver()) co_return;
    if (!step.tag) continue;
    // The flag turns true once InitSession has stored a profile: "m1" and "m1.1" go out without
    // it, and "m1.2" is the first with it.
    main.LoaderManager().SetTag(step.tag, start->profile != nullptr);  // without a session there is nobody to tell
    co_await EndOfFrame();                                             // an answer may have come early in this one
    // Steps without a tag skip both waits and run on in the same frame, which is how the steps
    // after loading stay together.
    co_await NextFrame();
  }
  // Reached only when the table has been walked to its end; a start that was given up has returned
  // above.
  main.FinishPostLoading();
}
