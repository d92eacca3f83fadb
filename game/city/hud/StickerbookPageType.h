#pragma once

// The pages of the stickerbook, in their order. Whoever opens the book names one; without a name it shows the city.
enum class StickerbookPageType { CityInfo, Categories, Collection };
