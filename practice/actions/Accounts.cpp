#include "practice/actions/Actions.h"

namespace practice {

// No rules of its own yet: each method is known with its keys, and gets an answer without surprises.
static const Joins accounts({.methods = [](Methods& methods) {
  methods.AddNote("CheckSocialLink", "networkId:number socialId:text", R"({"create": true})");
  methods.AddNote("AttachProfile", "bindRemote:switch networkId:number socialId:text networks:list");
  methods.AddNote("DetachProfile", "networkId:number socialId:text");
  methods.AddNote("UpdateSocialData", "birthday:text locale:text thumb_url:text first_name:text sex:text email:text");
}});

}  // namespace practice
