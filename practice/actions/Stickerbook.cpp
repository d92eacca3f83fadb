#include "practice/actions/Actions.h"

namespace practice {

// No rules of its own yet: each method is known with its keys, and gets an answer without surprises.
static const Joins stickerbook({
    .methods = [](Methods& methods) {
      methods.AddNote("Stickerbook\\UnlockStickerbook", "");
      methods.AddNote("Stickerbook\\LearnSticker", "stickerIds:list");
      methods.AddNote("Stickerbook\\SeeSticker", "stickerIds:list");
      methods.AddNote("Stickerbook\\PasteSticker", "stickerId:number", R"({"awards": []})");
      methods.AddNote("Stickerbook\\FinishStage", "stageId:number", R"({"awards": []})");
      methods.AddNote("Stickerbook\\FinishCollection", "collectionId:number", R"({"awards": []})");
    },
    .sections = R"({"stickerbook": {}})",
});

}  // namespace practice
