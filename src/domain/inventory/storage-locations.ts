import { toLatinDigits } from "../text/digits";

export const STORAGE_LOCATION_MODES = ["OFF", "ADDRESS", "QUANTITY"] as const;
export const STORAGE_GENERATOR_MAX_NODES = 5000;
export const STORAGE_SEGMENT_MAX_LENGTH = 32;
export const STORAGE_DEFAULT_SEPARATOR = "-";
/** The empty string joins the segments without a separator. */
export const STORAGE_ALLOWED_SEPARATORS = ["-", ".", "/", "_", ""] as const;

type LayoutLevel = { name: string; isOptional?: true };

/** Ready-made structures for storage locations, with their levels from top to bottom. */
export const STORAGE_LAYOUT_PRESETS: readonly { key: string; label: string; levels: LayoutLevel[] }[] = [
  {
    key: "small_shop",
    label: "فروشگاه کوچک",
    levels: [{ name: "قفسه" }, { name: "طبقهٔ قفسه", isOptional: true }],
  },
  {
    key: "warehouse",
    label: "انبار",
    levels: [
      { name: "سالن" },
      { name: "زون", isOptional: true },
      { name: "راهرو" },
      { name: "قفسه" },
      { name: "طبقهٔ قفسه", isOptional: true },
      { name: "خانه", isOptional: true },
    ],
  },
  {
    key: "bookstore",
    label: "کتابفروشی",
    levels: [
      { name: "طبقه", isOptional: true },
      { name: "راهرو" },
      { name: "قفسه" },
      { name: "ردیف", isOptional: true },
    ],
  },
  { key: "custom", label: "سفارشی", levels: [] },
];

/** Normalizes a typed code: Latin digits, capital letters, no spaces. */
export function normalizeStorageCode(text: string): string {
  return toLatinDigits(text.normalize("NFKC")).replace(/\s+/g, "").toUpperCase();
}

export const normalizeStorageSegment = normalizeStorageCode;

/** For comparing codes written with different separators. */
export const compactStorageCode = (text: string) => normalizeStorageCode(text).replace(/[-./_]/g, "");

export function joinStorageCode(
  parentCode: string | null | undefined,
  segment: string,
  separator: string,
): string {
  return parentCode ? parentCode + separator + segment : segment;
}

/** Sorted as text, these keys put A2 before A10. */
export function storageSortKey(text: string): string {
  return normalizeStorageCode(text).replace(/[0-9]+/g, (digits) =>
    digits.replace(/^0+(?=[0-9])/, "").padStart(8, "0"),
  );
}

/**
 * Returns the number of locations that a generator creates. For each level, from the top, `counts` has the number of
 * locations under each location of the level above: 3, 4 and 5 make 3 + 12 + 60 = 75.
 */
export function countStorageGeneratorNodes(counts: readonly number[]): number {
  let product = 1;
  let sum = 0;
  for (const count of counts) {
    product *= count;
    sum += product;
    if (sum > Number.MAX_SAFE_INTEGER / 2) return Number.MAX_SAFE_INTEGER;
  }
  return sum;
}

export const formatStorageLocation = ({ fullCode, title }: { fullCode: string; title?: string | null }) =>
  title ? `${fullCode} · ${title}` : fullCode;

export type StorageLevel = { id: number | string; order: number; isOptional?: boolean };

export type StorageLevelPlacement =
  | { ok: true }
  | { ok: false; code: "LEVEL_NOT_FOUND" | "PARENT_LEVEL_NOT_ABOVE" }
  | { ok: false; code: "REQUIRED_LEVEL_SKIPPED"; skippedOrders: number[] };

/**
 * Checks whether a location of one level may be placed directly under a location of the parent level or, without
 * `parentLevelId`, at the top.
 */
export function checkStorageLevelPlacement({
  levels,
  levelId,
  parentLevelId,
}: {
  levels: readonly StorageLevel[];
  levelId: StorageLevel["id"];
  parentLevelId?: StorageLevel["id"] | null;
}): StorageLevelPlacement {
  const level = levels.find(({ id }) => id === levelId);
  if (!level) return { ok: false, code: "LEVEL_NOT_FOUND" };
  let parentOrder = 0;
  if (parentLevelId !== undefined && parentLevelId !== null) {
    const parent = levels.find(({ id }) => id === parentLevelId);
    if (!parent) return { ok: false, code: "LEVEL_NOT_FOUND" };
    if (parent.order >= level.order) return { ok: false, code: "PARENT_LEVEL_NOT_ABOVE" };
    parentOrder = parent.order;
  }
  const skippedOrders = levels
    .filter(({ order, isOptional }) => order > parentOrder && order < level.order && !isOptional)
    .map(({ order }) => order)
    .sort((a, b) => a - b);
  return skippedOrders.length > 0
    ? { ok: false, code: "REQUIRED_LEVEL_SKIPPED", skippedOrders }
    : { ok: true };
}
