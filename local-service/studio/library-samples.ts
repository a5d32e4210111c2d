/*
 * Holds the fixed samples, presets and slides of the studio library. Their pictures are described
 * as data, with colours, a prop, a subject and a headline, instead of being stored as images. The
 * lists leave out the aspect ratio; the map at the end adds one for each list and indexes the
 * scenes by id. Ids therefore have to be unique across all lists, because a later duplicate would
 * replace the earlier scene.
 */
import type { Scene } from "./scenes";

interface Sample {
  id: string;
  title: string;
  tags: string[];
  /**
   * The ratio belongs to the list and not to the sample, so it is added only in `LIBRARY_SCENES`.
   */
  scene: Omit<Scene, "ratio">;
}

/**
 * Splits a palette into the two ground colours and the accent. `subject` and `headline` stay
 * undefined if left out, as in `scene(STONE, "arch")`.
 */
const scene = (
  [above, below, accent]: [string, string, string],
  prop: Scene["prop"],
  subject?: string,
  headline?: string,
): Omit<Scene, "ratio"> => ({ ground: [above, below], accent, prop, subject, headline });

/**
 * Each palette is ordered as `scene` takes it: ground above, ground below, accent. The tuple type
 * is needed because a plain array would be inferred as `string[]`, which `scene` does not accept.
 */
const SAND: [string, string, string] = ["#f7ead9", "#e9cfae", "#c98f5a"];
const MINT: [string, string, string] = ["#dff3ee", "#b4ddd3", "#3c9a86"];
const ROSE: [string, string, string] = ["#fbe4e6", "#f0bcc4", "#c45a70"];
const NIGHT: [string, string, string] = ["#dfe3f4", "#a9b4dc", "#5b6bb0"];
const HONEY: [string, string, string] = ["#fdf2cf", "#f5d67c", "#d99a1b"];
const STONE: [string, string, string] = ["#f2f2f0", "#d5d6d2", "#8d918a"];

/**
 * Drawn at 9:16. These are the only samples with tags; the other sample lists leave them empty.
 */
export const STORY_SAMPLES: Sample[] = [
  {
    id: "story-arch",
    title: "طاق گرم",
    tags: ["مینیمال"],
    scene: scene(SAND, "arch", "cookware", "تازه رسید"),
  },
  {
    id: "story-garden",
    title: "باغ",
    tags: ["طبیعت"],
    scene: scene(MINT, "leaves", "tea-coffee", "دم‌نوش عصر"),
  },
  { id: "story-rose", title: "گلبهی", tags: ["مینیمال"], scene: scene(ROSE, "sun", "textiles", "رنگ سال") },
  {
    id: "story-sale",
    title: "حراج راه‌راه",
    tags: ["حراج"],
    scene: scene(HONEY, "stripes", "honey-gifts", "٪۳۰ تخفیف"),
  },
  {
    id: "story-night",
    title: "شب آبی",
    tags: ["مناسبتی"],
    scene: scene(NIGHT, "sun", "tableware", "شب یلدا"),
  },
  {
    id: "story-shelf",
    title: "قفسهٔ چوبی",
    tags: ["طبیعت", "مینیمال"],
    scene: scene(STONE, "shelf", "food-storage"),
  },
  {
    id: "story-spice",
    title: "بازار ادویه",
    tags: ["مناسبتی"],
    scene: scene(SAND, "leaves", "spices", "طعم خانه"),
  },
  {
    id: "story-nuts",
    title: "آجیل عید",
    tags: ["مناسبتی", "حراج"],
    scene: scene(MINT, "arch", "nuts", "عید مبارک"),
  },
];

/**
 * Drawn at 4:5, a little taller than wide.
 */
export const POST_SAMPLES: Sample[] = [
  {
    id: "post-sun",
    title: "خورشید ملایم",
    tags: [],
    scene: scene(HONEY, "sun", "honey-gifts", "عسل کوهستان"),
  },
  { id: "post-arch", title: "طاق سنگی", tags: [], scene: scene(STONE, "arch", "tableware") },
  {
    id: "post-leaf",
    title: "برگ و نور",
    tags: [],
    scene: scene(MINT, "leaves", "food-storage", "تازه بماند"),
  },
  { id: "post-shelf", title: "میز آشپزخانه", tags: [], scene: scene(SAND, "shelf", "cookware") },
];

/**
 * Drawn at 1:1. None of these passes a headline, so the scene shows a product without text.
 */
export const STAGING_SAMPLES: Sample[] = [
  { id: "staging-shelf", title: "قفسهٔ روشن", tags: [], scene: scene(STONE, "shelf", "tableware") },
  { id: "staging-garden", title: "گوشهٔ سبز", tags: [], scene: scene(MINT, "leaves", "cookware") },
  { id: "staging-sun", title: "نور غروب", tags: [], scene: scene(SAND, "sun", "tea-coffee") },
  { id: "staging-rose", title: "طاق صورتی", tags: [], scene: scene(ROSE, "arch", "honey-gifts") },
];

/**
 * Drawn at 3:1, and each headline repeats the title of its sample.
 */
export const BANNER_SAMPLES: Sample[] = [
  {
    id: "banner-kitchen",
    title: "آشپزخانهٔ تازه",
    tags: [],
    scene: scene(MINT, "sun", "cookware", "آشپزخانهٔ تازه"),
  },
  { id: "banner-yalda", title: "هدیه‌های یلدا", tags: [], scene: scene(ROSE, "arch", "nuts", "هدیه‌های یلدا") },
  { id: "banner-tea", title: "وقت چای", tags: [], scene: scene(SAND, "sun", "tea-coffee", "وقت چای") },
];

/**
 * The two skin colours that the model presets share. The poses use greys of their own.
 */
const LIGHT = "#f0c9a8";
const TAN = "#d9a47a";

/**
 * Models and poses have a `person`, backgrounds have a `scene`. In `LIBRARY_SCENES` a default
 * ground is set first and the preset's scene is spread over it. "pose-front" has no scene and
 * keeps the default, while "scene-garden" replaces it with the colours of `MINT`. A new preset
 * needs an entry only here, as the map is built from this list.
 */
export const VIRTUAL_PRESETS = [
  {
    id: "model-sara",
    name: "سارا",
    kind: "VIRTUAL_MODEL",
    tags: ["زن"],
    person: { skin: LIGHT, hair: "#3b2a20", cloth: "#7aa6a1" },
  },
  {
    id: "model-amir",
    name: "امیر",
    kind: "VIRTUAL_MODEL",
    tags: ["مرد"],
    person: { skin: TAN, hair: "#1f1a17", cloth: "#4f6d8f" },
  },
  {
    id: "model-nazanin",
    name: "نازنین",
    kind: "VIRTUAL_MODEL",
    tags: ["زن"],
    person: { skin: TAN, hair: "#6b3f22", cloth: "#c27b8c" },
  },
  {
    id: "model-kian",
    name: "کیان",
    kind: "VIRTUAL_MODEL",
    tags: ["کودک"],
    person: { skin: LIGHT, hair: "#8a5a2b", cloth: "#e0a640" },
  },
  {
    id: "pose-front",
    name: "روبه‌رو",
    kind: "VIRTUAL_POSE",
    tags: [],
    person: { skin: "#c9ccd1", hair: "#9aa0a8", cloth: "#dfe2e6" },
  },
  {
    id: "pose-side",
    name: "نیم‌رخ",
    kind: "VIRTUAL_POSE",
    tags: [],
    person: { skin: "#b9bec6", hair: "#868d97", cloth: "#d2d6dc" },
  },
  { id: "scene-studio", name: "آتلیه", kind: "VIRTUAL_BACKGROUND", tags: [], scene: scene(STONE, "arch") },
  { id: "scene-garden", name: "باغ", kind: "VIRTUAL_BACKGROUND", tags: [], scene: scene(MINT, "leaves") },
];

/**
 * Drawn at 16:9. A slide whose scene is null, such as "slide-model", gets no entry in
 * `LIBRARY_SCENES`, so looking up its id there gives undefined.
 */
export const SLIDES = [
  {
    id: "slide-story",
    title: "استوری فروش ویژه",
    action: "STORY",
    scene: scene(HONEY, "stripes", "honey-gifts", "استوری فروش ویژه"),
  },
  {
    id: "slide-staging",
    title: "محصول در صحنه",
    action: "PRODUCT_STAGING",
    scene: scene(SAND, "arch", "cookware", "محصول در صحنه"),
  },
  {
    id: "slide-banner",
    title: "بنر برای صفحهٔ اول",
    action: "BANNER_SLIDER",
    scene: scene(MINT, "sun", "tea-coffee", "بنر صفحهٔ اول"),
  },
  { id: "slide-model", title: "لباس روی تن مدل", action: "VIRTUAL_MODEL", scene: null },
];

/** The scenes of the samples, presets and slides above, by id. */
export const LIBRARY_SCENES = new Map<string, Scene>([
  ...STORY_SAMPLES.map((one) => [one.id, { ...one.scene, ratio: "9:16" }] as const),
  ...POST_SAMPLES.map((one) => [one.id, { ...one.scene, ratio: "4:5" }] as const),
  ...STAGING_SAMPLES.map((one) => [one.id, { ...one.scene, ratio: "1:1" }] as const),
  ...BANNER_SAMPLES.map((one) => [one.id, { ...one.scene, ratio: "3:1" }] as const),
  ...VIRTUAL_PRESETS.map(
    (one) =>
      [
        one.id,
        { ground: ["#eef1f1", "#d3dcdb"], ...one.scene, person: one.person, ratio: "1:1" } satisfies Scene,
      ] as const,
  ),
  ...SLIDES.flatMap((one) => (one.scene ? [[one.id, { ...one.scene, ratio: "16:9" }] as const] : [])),
]);
