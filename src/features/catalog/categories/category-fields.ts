import type { Category, CategoryInput } from "@/records/categories";

/** The form's fields as the user has them, untrimmed. */
export type CategoryFields = {
  name: string;
  code: string;
  slug: string;
  description: string;
  active: boolean;
  parentId: number | null;
};

const TEXTS = ["name", "description", "code", "slug"] as const;

export type CategorySuggestion = Partial<Record<(typeof TEXTS)[number], string>>;

export const EMPTY_CATEGORY: CategoryFields = {
  name: "",
  code: "",
  slug: "",
  description: "",
  active: true,
  parentId: null,
};

export function fieldsOf(category: Category): CategoryFields {
  const { name, code, slug, description, active, parentId } = category;
  return {
    name,
    code: code ?? "",
    slug: slug ?? "",
    description: description ?? "",
    active,
    parentId: parentId ?? null,
  };
}

export function isSameCategory(a: CategoryFields, b: CategoryFields): boolean {
  return TEXTS.every((field) => a[field] === b[field]) && a.active === b.active && a.parentId === b.parentId;
}

/** Spaces alone are no beginning. */
export function isBegun(fields: CategoryFields): boolean {
  return TEXTS.some((field) => fields[field].trim()) || !fields.active || fields.parentId !== null;
}

/** A field that was empty and still is stays out; one that the user emptied has to say so. */
export function categoryInput(fields: CategoryFields, saved = EMPTY_CATEGORY): CategoryInput {
  const text = (field: (typeof TEXTS)[number]) => fields[field].trim() || (saved[field] ? "" : undefined);
  return {
    name: fields.name.trim(),
    description: text("description"),
    code: text("code"),
    slug: text("slug"),
    active: fields.active,
    parentId: fields.parentId ?? (saved.parentId ? null : undefined),
  };
}

/** What the suggestion adds: it never replaces what the user wrote. */
export function missingTexts(fields: CategoryFields, suggestion: CategorySuggestion): CategorySuggestion {
  const missing = TEXTS.filter((field) => !fields[field].trim() && suggestion[field]);
  return Object.fromEntries(missing.map((field) => [field, suggestion[field]]));
}
