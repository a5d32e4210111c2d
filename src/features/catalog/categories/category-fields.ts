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

/** An empty field of a new category stays out; in a saved one it has to say that it is empty. */
export function categoryInput(fields: CategoryFields, isNew: boolean): CategoryInput {
  const text = (field: (typeof TEXTS)[number]) => fields[field].trim() || (isNew ? undefined : "");
  return {
    name: fields.name.trim(),
    description: text("description"),
    code: text("code"),
    slug: text("slug"),
    active: fields.active,
    parentId: fields.parentId ?? (isNew ? undefined : null),
  };
}

/** What the suggestion adds: it never replaces what the user wrote. */
export function missingTexts(fields: CategoryFields, suggestion: CategorySuggestion): CategorySuggestion {
  const missing = TEXTS.filter((field) => !fields[field].trim() && suggestion[field]);
  return Object.fromEntries(missing.map((field) => [field, suggestion[field]]));
}
