/*
 * Turns an object grey or back to its default colours.
 */
#include "game/ui/ImageEffects.h"

void GreyScale::SetGrayScale(SceneObject& object, bool isGrey) {
  if (isGrey) ColorMatrixUtils::SetGray(object);
  else ColorMatrixUtils::SetDefColor(object);
}
