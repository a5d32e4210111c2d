/** For each role: its theme variable, or null if it has none, then its fallback colours (light, dark). */
const ROLES = {
  background: ["background", "#f1f1f1", "#0d1117"],
  foreground: ["foreground", "#303030", "#e6edf3"],
  primary: ["accent", "#006d73", "#3ab9bc"],
  secondary: ["default", "#f7f7f7", "#21262d"],
  tertiary: ["warning", "#ffc453", "#d29922"],
  accent: ["accent", "#006d73", "#3ab9bc"],
  accentForeground: ["accent-foreground", "#ffffff", "#141c1e"],
  accentSoft: ["accent-soft", "#d9e9ea", "#142a30"],
  accentSoftForeground: ["accent-soft-foreground", "#004349", "#3ab9bc"],
  surface: ["surface", "#ffffff", "#161b22"],
  surfaceForeground: ["surface-foreground", "", ""],
  surface1: ["surface", "#ffffff", "#161b22"],
  surface2: ["surface-secondary", "#f7f7f7", "#21262d"],
  surface3: ["surface-tertiary", "#ebebeb", "#30363d"],
  default: ["default", "#f7f7f7", "#21262d"],
  defaultForeground: ["default-foreground", "#303030", "#e6edf3"],
  panel: ["overlay", "#ffffff", "#161b22"],
  card: ["surface", "#ffffff", "#161b22"],
  border: ["border", "#e3e3e3", "#30363d"],
  divider: ["separator", "#e3e3e3", "#30363d"],
  // Not the variable "muted": the widget library uses it for secondary text, while this role is a background.
  muted: ["surface-secondary", "#f7f7f7", "#21262d"],
  mutedForeground: ["field-placeholder", "#616161", "#8b949e"],
  success: ["success", "#047b5d", "#3fb950"],
  successForeground: ["success-foreground", "#ffffff", "#0d1117"],
  warning: ["warning", "#ffc453", "#d29922"],
  warningForeground: ["warning-foreground", "#303030", "#0d1117"],
  warningText: ["warning-text", "#8a5a00", "#d29922"],
  danger: ["danger", "#c70a24", "#f85149"],
  dangerForeground: ["danger-foreground", "#ffffff", "#0d1117"],
  dangerText: ["danger-text", "#c70a24", "#f85149"],
  destructive: ["danger", "#c70a24", "#f85149"],
  moneyIn: [null, "#047b5d", "#3fb950"],
  moneyOut: [null, "#c70a24", "#f85149"],
  link: ["link", "#004349", "#3ab9bc"],
  action: ["action", "#eb9423", "#eb9423"],
  actionForeground: ["action-foreground", "#141c1e", "#141c1e"],
} as const satisfies Record<string, readonly [variable: string | null, light: string, dark: string]>;

/** Alpha byte (hex) of a soft tint: low enough that text in the same colour stays readable on the tint. */
export const SOFT_ALPHA = { light: "1a", dark: "1f" };

/**
 * Taken from the keys of the table, so a new row there is at once a role, and `ThemeColors` then
 * requires a colour for it.
 */
export type ThemeRole = keyof typeof ROLES;
export type ThemeColors = Record<ThemeRole, string>;

/**
 * Keeps the order of the table, on which `buildThemeColors` relies.
 */
const roles = Object.keys(ROLES) as ThemeRole[];
/**
 * Roles can share a variable, as `primary` and `accent` do, so the set keeps each name once, at
 * its first use. For a role without a variable the empty list adds nothing.
 */
const variables = [...new Set(roles.flatMap((role) => ROLES[role][0] ?? []))];
/**
 * Has the same order as `variables`, because `buildThemeColors` finds a value by the position of
 * its name there.
 */
export const THEME_VARIABLES = variables.map((name) => `--color-${name}`);

/**
 * The keys must be lower case, since `formatColor` converts a value to lower case before it looks
 * it up.
 */
const NAMED_COLORS: Record<string, string> = {
  red: "#FF0000",
  blue: "#0000FF",
  green: "#008000",
  black: "#000000",
  white: "#FFFFFF",
  gray: "#808080",
  yellow: "#FFFF00",
  orange: "#FFA500",
  purple: "#800080",
  pink: "#FFC0CB",
  brown: "#A52A2A",
  cyan: "#00FFFF",
  magenta: "#FF00FF",
  transparent: "transparent",
};

/** Converts the value of a theme variable to a colour that native views accept, or returns the fallback. */
export function formatColor(value: string | undefined, fallback = "#000000"): string {
  // A variable that is not set is an ordinary case, so it takes the fallback without a warning,
  // unlike the formats refused below.
  if (!value || value === "invalid") return fallback;
  // Only the beginning is tested, so `rgba` and `hsla` pass as well, and the value is returned
  // unchanged.
  if (/^(#|rgb|hsl)/.test(value) || value === "transparent") return value;
  // Accepts three bare whole numbers, such as "0 109 115", which becomes `#006d73`. Each must be
  // at most 255, because a larger one would need three hex digits.
  const channels = /^\s*(\d+)\s+(\d+)\s+(\d+)\s*$/.exec(value);
  if (channels) {
    // The first element of the match is the whole text, so it is skipped. Padding turns 0 into
    // "00"; without it the colour would have too few digits.
    return `#${channels
      .slice(1)
      .map((channel) => Number(channel).toString(16).padStart(2, "0"))
      .join("")}`;
  }
  if (value.startsWith("oklch")) {
    console.warn(`oklch colors cannot be used here: ${value}`);
    return fallback;
  }
  // `Object.hasOwn` prevents an inherited key such as "constructor" from being taken for a colour.
  const named = Object.hasOwn(NAMED_COLORS, value.toLowerCase()) && NAMED_COLORS[value.toLowerCase()];
  if (named) return named;
  console.warn(`Unexpected color format: ${value}, using fallback`);
  return fallback;
}

/** Returns the colour of each role. `values` are those of `THEME_VARIABLES`, in the same order. */
export function buildThemeColors(
  values: readonly (string | number | undefined)[],
  isDark: boolean,
): ThemeColors {
  const colors = {} as ThemeColors;
  for (const role of roles) {
    const [variable, light, dark] = ROLES[role];
    // A role without a variable ignores `values`. A position beyond the end of the array gives
    // undefined and thus the fallback, so an empty array yields the fallback colours alone.
    const value = variable === null ? undefined : values[variables.indexOf(variable)];
    // `surfaceForeground` falls back to the foreground that this loop has already built, so
    // `foreground` must come earlier in the table. Otherwise the fallback would be undefined and
    // `formatColor` would use its default, black.
    const fallback = role === "surfaceForeground" ? colors.foreground : isDark ? dark : light;
    // Trimming is needed because `formatColor` tests the first characters: " #fff" with its
    // leading space would not be recognised.
    colors[role] = formatColor(value === undefined ? undefined : String(value).trim(), fallback);
  }
  return colors;
}

/**
 * The roles that the classic theme exposes. Others, such as `primary`, `card` or `moneyIn`, are
 * left out, and reading them from the theme is a type error.
 */
const CLASSIC_ROLES = [
  "background",
  "foreground",
  "panel",
  "muted",
  "mutedForeground",
  "surface",
  "surfaceForeground",
  "default",
  "defaultForeground",
  "accent",
  "accentForeground",
  "accentSoft",
  "accentSoftForeground",
  "action",
  "actionForeground",
  "success",
  "successForeground",
  "warning",
  "warningForeground",
  "danger",
  "dangerForeground",
  "surface1",
  "surface2",
  "surface3",
  "border",
  "divider",
  "link",
] as const satisfies ThemeRole[];

/**
 * Passes no values, so these colours are the fallbacks and do not follow the theme variables.
 */
function classicColors(isDark: boolean) {
  const colors = buildThemeColors([], isDark);
  // `Object.fromEntries` forgets the key names, so the cast restores them. It holds because keys
  // and type both come from `CLASSIC_ROLES`.
  return Object.fromEntries(CLASSIC_ROLES.map((role) => [role, colors[role]])) as Pick<
    ThemeColors,
    (typeof CLASSIC_ROLES)[number]
  >;
}

/**
 * Both schemes are built once, when the module loads.
 */
export const parmelClassicTheme = {
  light: { colors: classicColors(false) },
  dark: { colors: classicColors(true) },
};

export const appThemes = [{ id: "classic", name: "پارمل کلاسیک", config: parmelClassicTheme }];
