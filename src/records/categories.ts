import { amount, list, listOrEmpty, record } from "@/core/http/shape";
import { recordHooks } from "./record-hooks";

/** A field that is left out of an update keeps its value on the server; an empty string or null clears it. */
export type CategoryInput = {
  name: string;
  description?: string;
  code?: string;
  slug?: string;
  active: boolean;
  parentId?: number | null;
};

export type Category = {
  id: number;
  name: string;
  description?: string | null;
  code?: string | null;
  slug?: string | null;
  active: boolean;
  parentId: number | null;
  parent?: { name: string } | null;
  children: object[];
  _count: { products: number; children: number };
};

const readRecord = record<Category>({ id: amount, children: list(record()) });

function readCategory(value: unknown): Category {
  const category = readRecord(value);
  // Count the children here, because the server's own count can be older than the children it sends.
  return { ...category, _count: { ...category._count, children: category.children.length } };
}

const categories = recordHooks<Category, CategoryInput>({
  path: "categories",
  read: readCategory,
  readOne: record<Category>({ id: amount, children: listOrEmpty(record()) }),
  isLike: (category, { name }) => category.name === name,
  done: {
    create: "دسته‌بندی با موفقیت ایجاد شد",
    update: "دسته‌بندی با موفقیت ویرایش شد",
    delete: "دسته‌بندی با موفقیت حذف شد",
  },
});

export const categoryKeys = categories.keys;
export const useCategories = categories.useList;
export const useCategory = categories.useOne;
export const useCreateCategory = categories.useCreate;
export const useUpdateCategory = categories.useUpdate;
export const useDeleteCategory = categories.useDelete;
