/**
 * Builds the SVG pictures that stand in for product photos and a payment receipt. A picture is
 * known by a name: a key of the drawings table, optionally followed by a dot and six hex digits
 * for a variant's colour. One function composes such names from a product's picture and a
 * variant's attributes. The others take a name apart again, look up its background and shapes,
 * recolour the shapes if the name asks for it, and return either the bare shapes or a whole SVG
 * document. Nothing is stored between calls, so the name alone decides the result.
 */
const POT =
  '<path d="M22 60h76" stroke="#b4532f" stroke-width="6" stroke-linecap="round"/><rect x="32" y="55" width="56" height="33" rx="8" fill="#b4532f"/><rect x="28" y="44" width="64" height="9" rx="4" fill="#b4532f"/><circle cx="60" cy="39" r="5" fill="#b4532f"/><path d="M40 62v16" stroke="#fff" stroke-width="4" stroke-linecap="round" opacity=".35"/>';

/**
 * Simple drawings used as photos of products and of a payment receipt: the background colour, then the shapes on a
 * 120 × 120 canvas. For a variant with a colour, that colour replaces the first six-digit colour in the shapes.
 */
const DRAWINGS: Record<string, [ground: string, shapes: string]> = {
  cookware: ["#f4e3d7", POT],
  pan: [
    "#e3e7ea",
    '<path d="M32 54a28 20 0 0 1 56 0z" fill="#fff" stroke="#9fb0bd" stroke-width="3"/><circle cx="60" cy="32" r="4" fill="#4f5b66"/><path d="M16 61h88" stroke="#4f5b66" stroke-width="6" stroke-linecap="round"/><path d="M26 57h68c0 18-8 27-20 27H46c-12 0-20-9-20-27z" fill="#4f5b66"/>',
  ],
  "milk-pot": [
    "#dfeaf2",
    '<path d="M74 51h30" stroke="#3f4a55" stroke-width="7" stroke-linecap="round"/><path d="M26 46h52v34a10 10 0 0 1-10 10H44a10 10 0 0 1-10-10V54z" fill="#93a4b3"/><path d="M44 56v22" stroke="#fff" stroke-width="4" stroke-linecap="round" opacity=".6"/><path d="M48 36c-4-5 4-7 0-12M62 36c-4-5 4-7 0-12" fill="none" stroke="#b9c8d5" stroke-width="4" stroke-linecap="round"/>',
  ],
  "pressure-cooker": [
    "#f3e6c8",
    '<path d="M20 64h80" stroke="#3a3f45" stroke-width="8" stroke-linecap="round"/><rect x="30" y="52" width="60" height="42" rx="9" fill="#8b9aa6"/><path d="M28 50a32 16 0 0 1 64 0z" fill="#8b9aa6"/><path d="M46 32h28" stroke="#3a3f45" stroke-width="8" stroke-linecap="round"/><circle cx="60" cy="23" r="5" fill="#d0492f"/><path d="M40 62v20" stroke="#fff" stroke-width="4" stroke-linecap="round" opacity=".5"/>',
  ],
  dizi: [
    "#e9e4d6",
    '<path d="M92 30L78 58" stroke="#b98447" stroke-width="6" stroke-linecap="round"/><path d="M40 48C20 62 26 94 44 94h32c18 0 24-32 4-46z" fill="#7f7a70"/><rect x="36" y="40" width="48" height="10" rx="5" fill="#7f7a70"/><path d="M38 66c-3 7-2 13 1 17" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round" opacity=".35"/>',
  ],
  "pot-set": [
    "#dcebe4",
    `<g transform="translate(-1 13) scale(.72)">${POT}</g><g transform="translate(60 33) scale(.5)">${POT}</g>`.replaceAll(
      "#b4532f",
      "#2f7d6b",
    ),
  ],
  tableware: [
    "#dcecee",
    '<circle cx="60" cy="60" r="34" fill="#fff"/><circle cx="60" cy="60" r="34" fill="none" stroke="#1f8a96" stroke-width="5"/><circle cx="60" cy="60" r="19" fill="none" stroke="#1f8a96" stroke-width="3" opacity=".55"/>',
  ],
  bowl: [
    "#f6e4e1",
    '<path d="M26 54h68c0 20-12 32-26 32H52c-14 0-26-12-26-32z" fill="#d9776a"/><rect x="48" y="84" width="24" height="7" rx="3" fill="#d9776a"/><path d="M36 54q24-16 48 0z" fill="#fff"/>',
  ],
  teapot: [
    "#e4e6f3",
    '<path d="M84 56c16-6 16 20-4 22M36 74C24 72 28 56 18 52" fill="none" stroke="#5566a8" stroke-width="6" stroke-linecap="round"/><ellipse cx="60" cy="68" rx="28" ry="23" fill="#5566a8"/><path d="M44 46a16 9 0 0 1 32 0z" fill="#5566a8"/><circle cx="60" cy="33" r="4" fill="#5566a8"/><path d="M60 60l6 8-6 8-6-8z" fill="#fff"/>',
  ],
  jug: [
    "#e0eef6",
    '<path d="M60 44c16-4 16 28 0 26" fill="none" stroke="#6aa9cc" stroke-width="5"/><path d="M24 30h36l-3 60H31z" fill="#fff" stroke="#6aa9cc" stroke-width="4" stroke-linejoin="round"/><path d="M29 52h28l-2 34H33z" fill="#6aa9cc" opacity=".5"/><path d="M74 60h24l-3 30H77z" fill="#fff" stroke="#6aa9cc" stroke-width="4" stroke-linejoin="round"/>',
  ],
  tray: [
    "#f1e7d6",
    '<rect x="18" y="40" width="84" height="44" rx="12" fill="#b57f45"/><rect x="32" y="48" width="56" height="28" rx="5" fill="#fff" opacity=".3"/><path d="M25 55v14M95 55v14" stroke="#f1e7d6" stroke-width="5" stroke-linecap="round"/>',
  ],
  cutlery: [
    "#e6e9ec",
    '<ellipse cx="44" cy="40" rx="10" ry="15" fill="#7d8b97"/><path d="M44 50v44M76 56v38" stroke="#7d8b97" stroke-width="6" stroke-linecap="round"/><path d="M66 28v16a10 10 0 0 0 20 0V28M76 28v26" fill="none" stroke="#7d8b97" stroke-width="4" stroke-linecap="round"/>',
  ],
  "food-storage": [
    "#e6ecdf",
    '<rect x="38" y="42" width="44" height="52" rx="9" fill="#fff" stroke="#7d9a5b" stroke-width="4"/><rect x="36" y="28" width="48" height="13" rx="4" fill="#7d9a5b"/><rect x="42" y="64" width="36" height="26" rx="5" fill="#c6d6ae"/>',
  ],
  textiles: [
    "#eee0ea",
    '<rect x="30" y="30" width="60" height="60" rx="4" fill="#9a3f74"/><path d="M60 40l20 20-20 20-20-20z" fill="#f0cfe1"/><path d="M60 50l10 10-10 10-10-10z" fill="#9a3f74"/><path d="M30 95v6M42 95v6M54 95v6M66 95v6M78 95v6M90 95v6" stroke="#9a3f74" stroke-width="3"/>',
  ],
  cleaning: [
    "#dfe9f5",
    '<path d="M46 54h28l6 12v30H40V66z" fill="#3b78b8"/><rect x="52" y="38" width="16" height="16" fill="#8fb4da"/><path d="M50 34h26" stroke="#3b78b8" stroke-width="7" stroke-linecap="round"/><rect x="48" y="70" width="24" height="16" rx="3" fill="#fff"/>',
  ],
  "tea-coffee": [
    "#f1e8d3",
    '<path d="M34 54h44v18a18 18 0 0 1-18 18h-8a18 18 0 0 1-18-18z" fill="#a06a1f"/><path d="M78 58h8a8 8 0 0 1 0 18h-8" fill="none" stroke="#a06a1f" stroke-width="5"/><path d="M48 44c-5-6 5-8 0-15M62 44c-5-6 5-8 0-15" fill="none" stroke="#cfa869" stroke-width="4" stroke-linecap="round"/>',
  ],
  grains: [
    "#f3ecd9",
    '<path d="M38 42h44l8 50H30z" fill="#d9bd7c"/><path d="M38 42q22-18 44 0" fill="#b7934a"/><path d="M60 56v26M60 62l-9-6M60 62l9-6M60 72l-9-6M60 72l9-6" stroke="#8a6a2a" stroke-width="4" stroke-linecap="round"/>',
  ],
  spices: [
    "#f8e2d0",
    '<path d="M28 66h64a32 26 0 0 1-64 0z" fill="#7a4a2b"/><path d="M34 66q26-40 52 0z" fill="#e08a1e"/><circle cx="54" cy="56" r="2" fill="#fff3"/><circle cx="66" cy="52" r="2" fill="#b3590c"/>',
  ],
  nuts: [
    "#e5ecd8",
    '<ellipse cx="46" cy="64" rx="13" ry="20" fill="#d8c39a" transform="rotate(-22 46 64)"/><ellipse cx="48" cy="62" rx="5" ry="15" fill="#7f9b41" transform="rotate(-22 48 62)"/><ellipse cx="76" cy="62" rx="13" ry="20" fill="#d8c39a" transform="rotate(20 76 62)"/><ellipse cx="74" cy="60" rx="5" ry="15" fill="#7f9b41" transform="rotate(20 74 60)"/>',
  ],
  receipt: [
    "#e9ebee",
    '<path d="M36 22h48v78l-8-6-8 6-8-6-8 6-8-6-8 6z" fill="#fff"/><path d="M46 38h28M46 50h28M46 62h18" stroke="#9aa3ad" stroke-width="4" stroke-linecap="round"/><circle cx="74" cy="74" r="8" fill="#3b9b6d"/>',
  ],
  "honey-gifts": [
    "#fbecc5",
    '<rect x="34" y="44" width="52" height="48" rx="12" fill="#e9a21b"/><rect x="38" y="32" width="44" height="12" rx="4" fill="#a7640b"/><path d="M60 54l11 6v13l-11 6-11-6V60z" fill="#fff2cf"/>',
  ],
};

/** Hex codes of the colour names that variants have as attribute values. */
const COLOURS: Record<string, string> = {
  قرمز: "c23b33",
  سبز: "3f8a5a",
  مشکی: "33383d",
  فیروزه‌ای: "1f9aa6",
  لاجوردی: "2c4f9e",
  سفید: "ffffff",
  طوسی: "8d949b",
  خردلی: "d3a02a",
  کرم: "e2cda4",
  "سبز زیتونی": "7c8240",
};

/** Adds the variant's colour, if it has one, to the name of the product's drawing: "cookware.c23b33". */
export function pictureOf(picture: string | null, variant: { attributes: { value: string }[] }) {
  // Attributes that are not colours, such as a size, look up as undefined and are skipped. With
  // two known colours, the first in attribute order wins.
  const colour = variant.attributes.map(({ value }) => COLOURS[value]).find(Boolean);
  // A null or empty picture comes back unchanged, as does the picture of a variant without a known
  // colour. The picture passed in must be a plain name: a second colour suffix, as in
  // "cookware.c23b33.c23b33", would no longer match the pattern in partsOf.
  return picture && colour ? `${picture}.${colour}` : picture;
}

/**
 * Turns a name into its background and shapes, or undefined if there is no such drawing. Both
 * exported readers go through here, so they agree on which names exist and how a colour is
 * applied.
 */
function partsOf(name: string) {
  // The pattern must match the whole name. "milk-pot.1f9aa6" gives the kind "milk-pot" and the
  // colour "1f9aa6", and plain "milk-pot" leaves the colour undefined. "pan.red" or upper-case hex
  // digits match nothing, so the kind becomes "" and the lookup below finds no drawing. The colour
  // need not be one of those in COLOURS.
  const [, kind = "", colour] = /^([\w-]+)(?:\.([0-9a-f]{6}))?$/.exec(name) ?? [];
  const found = DRAWINGS[kind];
  // Without a colour this returns the table's own entry, not a copy, so callers must only read it.
  if (!found || !colour) return found;
  const [ground, shapes] = found;
  // The order of the shapes decides what is recoloured. In POT the first match is #b4532f, the
  // colour of the whole body. In "pan" it is #9fb0bd, the outline of the lid, so the dark body
  // keeps its colour. Short codes such as #fff don't match, which leaves white highlights alone.
  // Each drawing needs at least one lower-case six-digit colour: with an empty search text,
  // replaceAll would insert the new colour between all characters.
  const [own = ""] = /#[0-9a-f]{6}/.exec(shapes) ?? [];
  // All occurrences change, not just the first, so parts that share the main colour stay alike.
  // The background is kept. In "tray" the two grips repeat the background colour, and they still
  // match it because the tray's own colour comes first in its shapes.
  return [ground, shapes.replaceAll(own, `#${colour}`)];
}

/**
 * Gives the shapes without the svg element and without the background, on the 120 × 120 canvas. An
 * unknown name gives an empty string, where drawing gives undefined.
 */
export const shapesOf = (name: string) => partsOf(name)?.[1] ?? "";

/**
 * Returns a complete SVG document, or undefined for an unknown name so that the caller can tell a
 * missing picture from an empty one.
 */
export function drawing(name: string): string | undefined {
  const found = partsOf(name);
  if (!found) return undefined;
  const [ground, shapes] = found;
  // The background rectangle comes first because SVG paints in document order, and later elements
  // cover earlier ones. The viewBox scales the canvas by four, from 120 to 480 units. The
  // namespace is required for an SVG that is loaded as a document of its own.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="480" height="480" viewBox="0 0 120 120"><rect width="120" height="120" fill="${ground}"/>${shapes}</svg>`;
}
