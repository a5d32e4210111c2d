import type { Category, CategoryInput } from "@/records/categories";

/** The values of the form's fields as the user entered them, untrimmed. */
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

/** Whether the user has entered or changed anything in the form of a new category. Spaces alone do not count. */
export function hasInput(fields: CategoryFields): boolean {
  return TEXTS.some((field) => fields[field].trim()) || !fields.active || fields.parentId !== null;
}

/** Empty fields of a new category are omitted. Those of a saved one are sent as "" or null, which clears them. */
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

/** Returns the suggested texts for the fields that are still empty, so that the user's own texts are never replaced. */
export function missingTexts(fields: CategoryFields, suggestion: CategorySuggestion): CategorySuggestion {
  const missing = TEXTS.filter((field) => !fields[field].trim() && suggestion[field]);
  return Object.fromEntries(missing.map((field) => [field, suggestion[field]]));
}
