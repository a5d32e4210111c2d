/** Simple drawings that stand for product photos: ground colour, then the shapes on a 120 × 120 field. */
const DRAWINGS: Record<string, [ground: string, shapes: string]> = {
  cookware: [
    "#f4e3d7",
    '<rect x="32" y="52" width="56" height="36" rx="8" fill="#b4532f"/><rect x="28" y="44" width="64" height="9" rx="4" fill="#8c3d20"/><circle cx="60" cy="39" r="5" fill="#8c3d20"/><path d="M22 60h10M88 60h10" stroke="#8c3d20" stroke-width="6" stroke-linecap="round"/>',
  ],
  tableware: [
    "#dcecee",
    '<circle cx="60" cy="60" r="34" fill="#fff"/><circle cx="60" cy="60" r="34" fill="none" stroke="#1f8a96" stroke-width="5"/><circle cx="60" cy="60" r="19" fill="none" stroke="#7cc3ca" stroke-width="3"/>',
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

export function drawing(name: string): string | undefined {
  const found = DRAWINGS[name];
  if (!found) return undefined;
  const [ground, shapes] = found;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="480" height="480" viewBox="0 0 120 120"><rect width="120" height="120" fill="${ground}"/>${shapes}</svg>`;
}
