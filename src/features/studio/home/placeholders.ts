// Pictures bundled with the app, shown as long as the server has no samples.

export const STUDIO_PLACEHOLDER_BANNERS: readonly number[] = [
  require("../../../../assets/images/studio-placeholders/banner-summer-care.jpg"),
  require("../../../../assets/images/studio-placeholders/banner-tech-week.jpg"),
  require("../../../../assets/images/studio-placeholders/banner-coffee-house.jpg"),
  require("../../../../assets/images/studio-placeholders/banner-new-sneakers.jpg"),
  require("../../../../assets/images/studio-placeholders/banner-home-kitchen.jpg"),
  require("../../../../assets/images/studio-placeholders/banner-yalda-gifts.jpg"),
];
/**
 * Width divided by height, so a banner 260 wide is 100 high. It belongs to the bundled pictures;
 * server banners get their ratio from their first card.
 */
export const STUDIO_BANNER_ASPECT_RATIO = 2.6;

/**
 * Metro resolves each `require` while bundling and yields a number, so the paths must be literal
 * strings and cannot be built in a loop.
 */
export const STUDIO_PLACEHOLDER_POSTS: readonly number[] = [
  require("../../../../assets/images/studio-placeholders/post-1.jpg"),
  require("../../../../assets/images/studio-placeholders/post-2.jpg"),
  require("../../../../assets/images/studio-placeholders/post-3.jpg"),
  require("../../../../assets/images/studio-placeholders/post-4.jpg"),
];
/** Landscape, unlike the server's post samples, which are portrait. */
export const STUDIO_PLACEHOLDER_POST_ASPECT_RATIO = 4 / 3;

/**
 * These pictures share the single ratio below, so a replacement should have the same shape.
 */
export const STUDIO_PLACEHOLDER_STORIES: readonly number[] = [
  require("../../../../assets/images/studio-placeholders/story-1.jpg"),
  require("../../../../assets/images/studio-placeholders/story-2.jpg"),
  require("../../../../assets/images/studio-placeholders/story-3.jpg"),
  require("../../../../assets/images/studio-placeholders/story-4.jpg"),
  require("../../../../assets/images/studio-placeholders/story-5.jpg"),
];
/**
 * Portrait: a story 90 wide is 160 high.
 */
export const STUDIO_PLACEHOLDER_STORY_ASPECT_RATIO = 9 / 16;
