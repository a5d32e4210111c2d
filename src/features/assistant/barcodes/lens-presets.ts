/** A zoom button of the scanner: one of the phone's lenses, or a zoom level if the phone reports no lenses. */
export type LensPreset = { key: string; label: string; lens?: string; zoom: number };

/** Whether the name is that of the wide 1x lens. A "dual wide" camera does not count: it starts at ultra-wide. */
const isWide = (lens: string) => /wide/i.test(lens) && !/ultra|dual/i.test(lens);

const mainLens = (lenses: readonly string[]) => lenses.find(isWide) ?? lenses[0];

/** Returns the current lens if the phone still reports it, else the main lens, or undefined if it reports no lenses. */
export function chooseLens(lenses: readonly string[], current: string | undefined): string | undefined {
  return current && lenses.includes(current) ? current : mainLens(lenses);
}

export function lensPresets(lenses: readonly string[]): LensPreset[] {
  if (lenses.length === 0) {
    return [
      { key: "zoom-1", label: "1x", zoom: 0 },
      { key: "zoom-2", label: "2x", zoom: 0.35 },
    ];
  }
  const find = (...names: string[]) =>
    lenses.find((lens) => names.some((name) => lens.toLowerCase().includes(name)));
  const presets = [
    { key: "lens-0.5", label: "0.5x", lens: find("ultra", "dualwide"), zoom: 0 },
    { key: "lens-1", label: "1x", lens: mainLens(lenses), zoom: 0 },
    { key: "lens-2", label: "2x", lens: find("tele"), zoom: 0 },
  ];
  return presets.filter(({ lens }) => lens !== undefined);
}

export function activePreset(
  presets: readonly LensPreset[],
  lens: string | undefined,
  zoom: number,
): LensPreset | undefined {
  const distance = (preset: LensPreset) => Math.abs(preset.zoom - zoom);
  const byLens = lens === undefined ? undefined : presets.find((preset) => preset.lens === lens);
  return byLens ?? [...presets].sort((one, other) => distance(one) - distance(other))[0];
}
