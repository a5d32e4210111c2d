/** The font file for one weight of a font family. */
export type LabelFontFace = {
  /**
   * Faces with the same name form one font in several weights. resolveLabelFont compares this name
   * with latinFamily to find the Latin face, so the two must be spelled alike.
   */
  family: string;
  weight: "400" | "600" | "700" | "800";
  /** Path relative to the font folder of `source`. */
  file: string;
  format: "woff2" | "truetype";
  source: "app" | "shared";
  /** Scales the font, so that all fonts look equally large at the same font size. */
  sizeAdjustPercent?: number;
};

/** All in em. */
export type LabelFontMetrics = {
  /**
   * In the entries below, firstBaselineEm plus lastDescentEm is about 0.25 em more than
   * lineHeight, for example 1.25 + 0.35 = 1.6 against 1.35.
   */
  firstBaselineEm: number;
  lastDescentEm: number;
  lineHeight: number;
  digitInkEm: number;
};

export const LABEL_FONT_PERSIAN = "IRANYekanXFaNum";
export const LABEL_FONT_LATIN = "IRANYekanX";
export const LABEL_FONT_MONO = "ParmelLabelJetBrainsMono";
export const LABEL_LATIN_LINE_HEIGHT = 1.15;

/**
 * The order matters: file lists are paired with these weights by position, so the second file of a
 * font becomes its 600 face. The const assertion keeps the literal types that LabelFontFace
 * demands.
 */
const WEIGHTS = ["400", "600", "700", "800"] as const;

/**
 * Several fonts share this one object. A font that relies on it must set latinFamily to
 * LABEL_FONT_LATIN; otherwise its codes would name a family without a face, and resolveLabelFont
 * would not find this face when it swaps in the monospaced one.
 */
const appLatinFace: LabelFontFace = {
  family: LABEL_FONT_LATIN,
  weight: "400",
  file: "IRANYekanX-Regular.ttf",
  format: "truetype",
  source: "app",
};

/**
 * Belongs to no entry of LABEL_FONTS. resolveLabelFont adds it when a preset asks for monospaced
 * codes, and labelFontFiles lists its file separately for the same reason.
 */
const monoFace: LabelFontFace = {
  family: LABEL_FONT_MONO,
  weight: "400",
  file: "jetbrains-mono/JetBrainsMono-Regular.woff2",
  format: "woff2",
  source: "shared",
  sizeAdjustPercent: 98,
};

/**
 * The arguments are positional and all plain numbers, so the compiler cannot notice two that are
 * swapped. Because this is a call, the const assertion on LABEL_FONTS leaves the results typed as
 * number.
 */
function metrics(firstBaselineEm: number, lastDescentEm: number, lineHeight: number, digitInkEm: number) {
  return { firstBaselineEm, lastDescentEm, lineHeight, digitInkEm };
}

/** Returns the faces of a font in the shared folder. A font without a Latin file uses the app's Latin font. */
function sharedFaces(font: {
  persianFamily: string;
  /**
   * One path per entry of WEIGHTS, without the extension. A font that lacks a weight repeats its
   * nearest file: iransansx uses its Bold file for 600, 700 and 800, so a request for any of these
   * weights still finds a face.
   */
  files: [regular: string, demiBold: string, bold: string, extraBold: string];
  latin?: { family: string; file: string };
  sizeAdjustPercent: number;
}): LabelFontFace[] {
  // Appends the extension, so paths passed in must not have one. The Persian and Latin faces of a
  // font get the same size adjustment, whereas the app's Latin face, used as the fallback, keeps
  // its own size.
  const face = (family: string, weight: LabelFontFace["weight"], file: string): LabelFontFace => ({
    family,
    weight,
    file: `${file}.woff2`,
    format: "woff2",
    source: "shared",
    sizeAdjustPercent: font.sizeAdjustPercent,
  });
  return [
    ...WEIGHTS.map((weight, index) => face(font.persianFamily, weight, font.files[index])),
    font.latin ? face(font.latin.family, "400", font.latin.file) : appLatinFace,
  ];
}

/**
 * The const assertion keeps the ids as literals, from which LabelFontId is built, while satisfies
 * checks the shape without widening it. The first entry has a special role: labelFontById falls
 * back to it and LABEL_FONT_FACES exposes its faces. A new font goes after it, and its
 * persianFamily and latinFamily must match the family names of its faces.
 */
export const LABEL_FONTS = [
  {
    id: "iranyekanx",
    label: "ایران‌یکان",
    hint: null,
    persianFamily: LABEL_FONT_PERSIAN,
    latinFamily: LABEL_FONT_LATIN,
    fanum: true,
    metrics: metrics(1.25, 0.35, 1.35, 0.7),
    faces: [
      ...["Regular", "DemiBold", "Bold", "ExtraBold"].map(
        (name, index): LabelFontFace => ({
          family: LABEL_FONT_PERSIAN,
          weight: WEIGHTS[index],
          file: `IRANYekanXFaNum-${name}.woff2`,
          format: "woff2",
          source: "app",
        }),
      ),
      appLatinFace,
    ],
  },
  {
    id: "iransansx",
    label: "ایران‌سنس",
    hint: null,
    persianFamily: "ParmelLabelIRANSansXFaNum",
    latinFamily: "ParmelLabelIRANSansX",
    fanum: true,
    metrics: metrics(1.26, 0.38, 1.4, 0.7),
    faces: sharedFaces({
      persianFamily: "ParmelLabelIRANSansXFaNum",
      files: [
        "iransansx/IRANSansXFaNum-Regular",
        "iransansx/IRANSansXFaNum-Bold",
        "iransansx/IRANSansXFaNum-Bold",
        "iransansx/IRANSansXFaNum-Bold",
      ],
      latin: { family: "ParmelLabelIRANSansX", file: "iransansx/IRANSansX-Regular" },
      sizeAdjustPercent: 96,
    }),
  },
  {
    id: "dana",
    label: "دانا",
    hint: null,
    persianFamily: "ParmelLabelDanaFaNum",
    latinFamily: "ParmelLabelDana",
    fanum: true,
    metrics: metrics(1.34, 0.45, 1.54, 0.78),
    faces: sharedFaces({
      persianFamily: "ParmelLabelDanaFaNum",
      files: [
        "dana/DanaFaNum-Regular",
        "dana/DanaFaNum-DemiBold",
        "dana/DanaFaNum-Bold",
        "dana/DanaFaNum-ExtraBold",
      ],
      latin: { family: "ParmelLabelDana", file: "dana/Dana-Regular" },
      sizeAdjustPercent: 105,
    }),
  },
  {
    id: "anjoman",
    label: "انجمن",
    hint: null,
    persianFamily: "ParmelLabelAnjomanFaNum",
    latinFamily: "ParmelLabelAnjoman",
    fanum: true,
    metrics: metrics(1.37, 0.53, 1.65, 0.72),
    faces: sharedFaces({
      persianFamily: "ParmelLabelAnjomanFaNum",
      files: [
        "anjoman/Anjoman-FaNum-Regular",
        "anjoman/Anjoman-FaNum-SemiBold",
        "anjoman/Anjoman-FaNum-Bold",
        "anjoman/Anjoman-FaNum-ExtraBold",
      ],
      latin: { family: "ParmelLabelAnjoman", file: "anjoman/Anjoman-Regular" },
      sizeAdjustPercent: 101,
    }),
  },
  {
    id: "peyda",
    label: "پیدا",
    hint: null,
    persianFamily: "ParmelLabelPeydaFaNum",
    latinFamily: LABEL_FONT_LATIN,
    fanum: true,
    metrics: metrics(1.48, 0.48, 1.71, 0.8),
    faces: sharedFaces({
      persianFamily: "ParmelLabelPeydaFaNum",
      files: [
        "peyda/PeydaWebFaNum-Regular",
        "peyda/PeydaWebFaNum-SemiBold",
        "peyda/PeydaWebFaNum-Bold",
        "peyda/PeydaWebFaNum-ExtraBold",
      ],
      sizeAdjustPercent: 109,
    }),
  },
  {
    id: "ekraan",
    label: "اکران",
    hint: null,
    persianFamily: "ParmelLabelEkraanFaNum",
    latinFamily: "ParmelLabelEkraan",
    fanum: true,
    metrics: metrics(1.38, 0.49, 1.62, 0.84),
    faces: sharedFaces({
      persianFamily: "ParmelLabelEkraanFaNum",
      files: [
        "ekraan/EkraanFaNum-Regular",
        "ekraan/EkraanFaNum-SemiBold",
        "ekraan/EkraanFaNum-Bold",
        "ekraan/EkraanFaNum-Bold",
      ],
      latin: { family: "ParmelLabelEkraan", file: "ekraan/Ekraan-Regular" },
      sizeAdjustPercent: 127,
    }),
  },
  {
    id: "darya",
    label: "دیجی دریا",
    hint: "تیتر درشت؛ یک وزن",
    persianFamily: "ParmelLabelDigiDarya",
    latinFamily: LABEL_FONT_LATIN,
    fanum: false,
    metrics: metrics(1.52, 0.52, 1.79, 0.7),
    faces: sharedFaces({
      persianFamily: "ParmelLabelDigiDarya",
      files: [
        "darya/DigiDarya-BoldCircle",
        "darya/DigiDarya-BoldCircle",
        "darya/DigiDarya-BoldCircle",
        "darya/DigiDarya-BoldCircle",
      ],
      sizeAdjustPercent: 84,
    }),
  },
  {
    id: "nastaliq",
    label: "ایران نستعلیق",
    hint: "خوشنویسی؛ برای برچسب‌های بزرگ",
    persianFamily: "ParmelLabelIranNastaliq",
    latinFamily: LABEL_FONT_LATIN,
    fanum: false,
    metrics: metrics(1.82, 0.7, 2.27, 0.59),
    faces: sharedFaces({
      persianFamily: "ParmelLabelIranNastaliq",
      files: [
        "nastaliq/IranNastaliq",
        "nastaliq/IranNastaliq",
        "nastaliq/IranNastaliq",
        "nastaliq/IranNastaliq",
      ],
      sizeAdjustPercent: 137,
    }),
  },
] as const satisfies {
  id: string;
  label: string;
  hint: string | null;
  persianFamily: string;
  latinFamily: string;
  /** Whether the Persian font draws the digits 0-9 as Persian digits. */
  fanum: boolean;
  metrics: LabelFontMetrics;
  faces: LabelFontFace[];
}[];

export type LabelFont = (typeof LABEL_FONTS)[number];
export type LabelFontId = LabelFont["id"];

export const labelFontIds = LABEL_FONTS.map((font) => font.id);
/**
 * Names the first entry of LABEL_FONTS. Keep the two in step, because labelFontById falls back by
 * position and not by this id.
 */
export const DEFAULT_LABEL_FONT_ID: LabelFontId = "iranyekanx";
export const LABEL_FONT_FACES: readonly LabelFontFace[] = LABEL_FONTS[0].faces;

/** Every font file that a label renderer needs, without duplicates. */
export const labelFontFiles = [
  ...new Set(
    [...LABEL_FONTS.flatMap((font): LabelFontFace[] => font.faces), monoFace].map((face) => face.file),
  ),
];

/** The choice of fonts for the digits under the barcode, the product code and the storage location. */
export const LABEL_CODE_FONTS = [
  { id: "standard", label: "هم‌خانواده فونت برچسب" },
  { id: "mono", label: "تک‌فاصله (JetBrains Mono)" },
] as const;

export type LabelCodeFont = (typeof LABEL_CODE_FONTS)[number]["id"];

export const labelCodeFontValues = LABEL_CODE_FONTS.map((font) => font.id);
export const DEFAULT_LABEL_CODE_FONT: LabelCodeFont = "standard";

/**
 * The cast merely satisfies the parameter type of includes. The comparison is strict, so null,
 * numbers and other non-strings give false.
 */
export function isLabelFontId(text: unknown): text is LabelFontId {
  return labelFontIds.includes(text as LabelFontId);
}

/**
 * Never fails: a missing, unknown or non-string id gives the first font, so a stored preset that
 * names a removed font can still be rendered.
 */
export function labelFontById(id: unknown): LabelFont {
  return LABEL_FONTS.find((font) => font.id === id) ?? LABEL_FONTS[0];
}

/** Returns the fonts that a renderer needs for a preset. */
export function resolveLabelFont(preset?: { fontFamily?: unknown; codeFont?: unknown } | null) {
  const { id, persianFamily, latinFamily, fanum, metrics, faces } = labelFontById(preset?.fontFamily);
  const hasMonoCodes = preset?.codeFont === "mono";
  // Each entry has its own exact tuple type for faces. The annotation widens them to one array
  // type, so that filter can be called on it.
  const ownFaces: LabelFontFace[] = faces;
  // With monospaced codes, the Latin faces are replaced by monoFace, because codeFamily no longer
  // refers to them. For dana this leaves four Persian faces plus the monospaced one. The filter
  // builds a new array, so the shared entry stays unchanged; without monospaced codes, the caller
  // receives the entry's own array and must not modify it.
  return {
    id,
    persianFamily,
    fanum,
    codeFamily: hasMonoCodes ? LABEL_FONT_MONO : latinFamily,
    metrics,
    faces: hasMonoCodes ? [...ownFaces.filter((face) => face.family !== latinFamily), monoFace] : ownFaces,
  };
}
