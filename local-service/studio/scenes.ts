/*
 * Draws pictures as SVG text from a short description of a scene. `sizeOf` turns the ratio into a
 * canvas, and `drawScene` places everything relative to it and stacks the layers: background,
 * prop, person, shadow, subject and headline. Prop and subject share a floor line at 78% of the
 * height. The result needs no outside font, as the font file is read once and embedded when there
 * is a headline.
 */
import { readFileSync } from "node:fs";
import { shapesOf } from "../sample/pictures";

export interface Scene {
  /** Width to height, such as "4:5". */
  ratio: string;
  /** The colours of the background, from top to bottom. Transparent if undefined. */
  ground?: [string, string];
  /**
   * The colour of the prop, white if undefined.
   */
  accent?: string;
  prop?: "arch" | "sun" | "shelf" | "stripes" | "leaves";
  /** The name of a sample drawing, or a photo as a data URL. */
  subject?: string;
  /**
   * Fill colours of a figure. With a person, the subject is drawn small in front of the figure.
   */
  person?: { skin: string; hair: string; cloth: string };
  headline?: string;
}

/**
 * The length of the shorter side of each picture.
 */
const SIDE = 600;
/** The app's font. It is embedded in the SVG, because an SVG shown as an image cannot use the page's fonts. */
const FONT = "vazirmatn/fonts/webfonts/Vazirmatn-Bold.woff2";
/**
 * The font as base64, kept after the first headline so that later ones do not read the file again.
 */
let fontData = "";

function fontFace(): string {
  fontData ||= readFileSync(require.resolve(FONT), "base64");
  return `<style>@font-face{font-family:Vazirmatn;src:url(data:font/woff2;base64,${fontData})}</style>`;
}

/**
 * "4:5" gives 600 by 750 and "3:1" gives 1800 by 600.
 */
export function sizeOf(ratio: string): { width: number; height: number } {
  const [wide, high] = ratio.split(":").map(Number);
  // Written as a negation so that NaN is caught too: "4" has no second part, fails the comparison
  // and gives a square.
  if (!(wide > 0 && high > 0)) return { width: SIDE, height: SIDE };
  return wide > high
    ? { width: Math.round((SIDE * wide) / high), height: SIDE }
    : { width: SIDE, height: Math.round((SIDE * high) / wide) };
}

/**
 * A raw & or < in a headline would break the SVG. One pass is enough, and it does not escape the &
 * of its own output: & becomes &#38;.
 */
const escapeText = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

function drawProp({ prop, accent = "#fff" }: Scene, width: number, height: number): string {
  // The floor must use the same share of the height as in `drawScene`, or prop and subject would
  // stand on different lines.
  const [x, floor, unit] = [width / 2, height * 0.78, Math.min(width, height)];
  switch (prop) {
    case "arch": {
      // In a 600 by 600 picture the walls are 252 high and the round top adds 216. That makes 468,
      // exactly the floor's distance from the top edge.
      const half = unit * 0.36;
      return `<path d="M${x - half} ${floor}V${floor - unit * 0.42}a${half} ${half} 0 0 1 ${2 * half} 0V${floor}z" fill="${accent}" opacity=".55"/>`;
    }
    case "sun":
      return `<circle cx="${x}" cy="${floor - unit * 0.32}" r="${unit * 0.36}" fill="${accent}" opacity=".5"/>`;
    case "shelf":
      return `<rect x="0" y="${floor - unit * 0.02}" width="${width}" height="${unit * 0.035}" fill="${accent}"/><rect x="0" y="${floor + unit * 0.015}" width="${width}" height="${height}" fill="#000" opacity=".06"/>`;
    case "stripes":
      // Each stripe fills half of its eighth: at a width of 1800, stripes of 112.5 start every
      // 225.
      return [0, 1, 2, 3, 4, 5, 6, 7]
        .map(
          (stripe) =>
            `<rect x="${(stripe * width) / 8}" width="${width / 16}" height="${height}" fill="${accent}" opacity=".22"/>`,
        )
        .join("");
    case "leaves":
      // The side's sign mirrors the leaves around the middle. Each further leaf sits higher and
      // further out, is turned more and is fainter.
      return [-1, 1]
        .flatMap((side) =>
          [0, 1, 2].map(
            (leaf) =>
              `<ellipse cx="${x + side * unit * (0.34 + leaf * 0.05)}" cy="${floor - unit * (0.12 + leaf * 0.17)}" rx="${unit * 0.05}" ry="${unit * 0.15}" fill="${accent}" opacity="${0.75 - leaf * 0.15}" transform="rotate(${side * (24 + leaf * 22)} ${x + side * unit * 0.32} ${floor - unit * 0.1})"/>`,
          ),
        )
        .join("");
    default:
      return "";
  }
}

function drawSubject(subject: string, x: number, y: number, side: number): string {
  // A photo is cropped to fill a rounded square; other subjects are names of drawings for
  // `shapesOf`. The clip path's id is fixed, so one SVG can hold one such photo.
  if (subject.startsWith("data:")) {
    return `<clipPath id="round"><rect x="${x}" y="${y}" width="${side}" height="${side}" rx="${side * 0.08}"/></clipPath><image href="${subject}" x="${x}" y="${y}" width="${side}" height="${side}" preserveAspectRatio="xMidYMid slice" clip-path="url(#round)"/>`;
  }
  return `<svg x="${x}" y="${y}" width="${side}" height="${side}" viewBox="14 14 92 92">${shapesOf(subject)}</svg>`;
}

const drawPerson = ({ skin, hair, cloth }: NonNullable<Scene["person"]>, width: number, height: number) => {
  // The figure is centred and touches the bottom edge. Its paths are painted from back to front:
  // hair, skin, clothes, face, then the front hair.
  const side = Math.min(width, height) * 0.92;
  return `<svg x="${(width - side) / 2}" y="${height - side}" width="${side}" height="${side}" viewBox="0 0 100 100"><path d="M30 44C24 14 76 14 70 44c3 12 2 22 0 28H30c-2-6-3-16 0-28z" fill="${hair}"/><path d="M10 100c0-22 14-30 31-32v-9h18v9c17 2 31 10 31 32z" fill="${skin}"/><path d="M10 100c0-21 12-29 27-32 4 9 22 9 26 0 15 3 27 11 27 32z" fill="${cloth}"/><ellipse cx="50" cy="44" rx="15.5" ry="19" fill="${skin}"/><path d="M34 42c1-17 31-17 32 0-7-3-10-7-13-11-4 5-11 9-19 11z" fill="${hair}"/></svg>`;
};

/** Draws an SVG of simple shapes, in place of a picture that the hosted service's studio would make. */
export function drawScene(scene: Scene): string {
  const { ratio, ground, subject, person, headline } = scene;
  const { width, height } = sizeOf(ratio);
  const unit = Math.min(width, height);
  const floor = height * 0.78;
  // True for "3:1", as 1800 is more than 1020. The subject then moves to the right, centred at 72%
  // of the width, and the headline to the left, at 25%.
  const isWide = width > height * 1.7;
  const side = unit * (ground ? (isWide ? 0.62 : 0.52) : 0.86);
  const left = isWide ? width * 0.72 - side / 2 : (width - side) / 2;
  // With a background, 6% of the subject reaches below the floor line, over its shadow. In a
  // square, the side is 312 and the top is 468 - 293.28 = 174.72. Without a background, the
  // subject is larger and centred.
  const top = ground ? floor - side * 0.94 : (height - side) / 2;
  // Later entries are painted over earlier ones, so their order matters. In a wide picture the
  // prop shifts by 22% to stand behind the subject, except stripes, which span the full width. The
  // headline's font shrinks with its length: in a square, 20 characters give 516 / 12.4, about
  // 41.6, instead of 51.
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">`,
    ground
      ? `<linearGradient id="ground" x2="0" y2="1"><stop stop-color="${ground[0]}"/><stop offset="1" stop-color="${ground[1]}"/></linearGradient><rect width="${width}" height="${height}" fill="url(#ground)"/>`
      : "",
    `<g transform="translate(${isWide && scene.prop !== "stripes" ? width * 0.22 : 0})">${drawProp(scene, width, height)}</g>`,
    person ? drawPerson(person, width, height) : "",
    subject && ground && !person
      ? `<ellipse cx="${left + side / 2}" cy="${floor}" rx="${side * 0.5}" ry="${side * 0.07}" fill="#000" opacity=".16"/>`
      : "",
    subject
      ? person
        ? drawSubject(subject, width / 2 - unit * 0.13, height - unit * 0.25, unit * 0.26)
        : drawSubject(subject, left, top, side)
      : "",
    headline
      ? `${fontFace()}<text x="${isWide ? width * 0.25 : width / 2}" y="${isWide ? height * 0.54 : height * 0.16}" text-anchor="middle" direction="rtl" font-family="Vazirmatn, Tahoma, DejaVu Sans, sans-serif" font-weight="700" font-size="${Math.min(unit * (isWide ? 0.13 : 0.085), (width * (isWide ? 0.42 : 0.86)) / (headline.length * 0.62))}" fill="#1f2937">${escapeText(headline)}</text>`
      : "",
    "</svg>",
  ].join("");
}
