import { useEffect, useRef } from "react";
import { create } from "zustand";
import { persist } from "zustand/middleware";
import { GENERIC_ERROR_MESSAGE } from "./errors";
import { api } from "./http/api";
import { readReply } from "./http/reply";
import { rows } from "./http/shape";
import { logError } from "./log";
import { clearOnSwitch, ownedStorage } from "./session/belongings";
import { useBusinessStore } from "./session/business-store";

export const PRODUCT_DATA_TTL_MS = 300_000;

/** The records are stored as the server sends them. Only the members that several features read are listed here. */
export type CurrencyRecord = { id: number; code: string; symbol: string; precision: number } & Rest;
export type UnitRecord = { id: number } & Rest;
export type CategoryRecord = {
  id: number;
  name: string;
  parentId: number | null;
  description?: string | null;
} & Rest;
type Rest = { [member: string]: unknown };

type ProductDataFields = {
  currencies: CurrencyRecord[];
  units: UnitRecord[];
  categories: CategoryRecord[];
  isLoading: boolean;
  isLoaded: boolean;
  /** When all three lists were last loaded; null if they need a refresh or one of them failed to load. */
  lastFetchedAt: number | null;
};

type ProductDataStore = ProductDataFields & {
  loadData: () => Promise<void>;
  refreshData: () => Promise<void>;
  setCurrencies: (currencies: CurrencyRecord[]) => void;
  setUnits: (units: UnitRecord[]) => void;
  setCategories: (categories: CategoryRecord[]) => void;
  getCurrencyById: (id: number) => CurrencyRecord | undefined;
  getUnitById: (id: number) => UnitRecord | undefined;
  getCategoryById: (id: number) => CategoryRecord | undefined;
};

const EMPTY: ProductDataFields = {
  currencies: [],
  units: [],
  categories: [],
  isLoading: false,
  isLoaded: false,
  lastFetchedAt: null,
};

/** The business of the latest load. A load that began for another business must not fill the lists. */
let loadingFor: string | null = null;

/** The currencies, units and categories of the current business, cached so that screens need not request them. */
export const useProductDataStore = create<ProductDataStore>()(
  persist(
    (set, get) => ({
      ...EMPTY,

      loadData: async () => {
        const businessId = useBusinessStore.getState().currentBusinessId;
        if (get().isLoading && loadingFor === businessId) return;
        if (isFresh(get())) return;
        loadingFor = businessId;
        set({ isLoading: true });
        const isOurs = () =>
          loadingFor === businessId && useBusinessStore.getState().currentBusinessId === businessId;
        try {
          const [currencies, units, categories] = await Promise.all([
            readList<CurrencyRecord>(api.v0.currencies.get()),
            readList<UnitRecord>(api.v0.units.get()),
            readList<CategoryRecord>(api.v0.categories.get()),
          ]);
          if (!isOurs()) return;
          set((held) => ({
            currencies: currencies ?? held.currencies,
            units: units ?? held.units,
            categories: categories ?? held.categories,
            isLoaded: true,
            lastFetchedAt: currencies && units && categories ? Date.now() : null,
          }));
        } catch (error) {
          logError("Failed to load product data:", error);
        } finally {
          if (loadingFor === businessId) set({ isLoading: false });
        }
      },

      refreshData: async () => {
        set({ lastFetchedAt: null });
        await get().loadData();
      },

      setCurrencies: (currencies) => set({ currencies }),
      setUnits: (units) => set({ units }),
      setCategories: (categories) => set({ categories }),
      getCurrencyById: (id) => get().currencies.find((currency) => currency.id === id),
      getUnitById: (id) => get().units.find((unit) => unit.id === id),
      getCategoryById: (id) => get().categories.find((category) => category.id === id),
    }),
    {
      name: "product-data-storage",
      storage: ownedStorage("business"),
      partialize: ({ currencies, units, categories, isLoaded, lastFetchedAt }) => ({
        currencies,
        units,
        categories,
        isLoaded,
        lastFetchedAt,
      }),
    },
  ),
);

clearOnSwitch("business", () => {
  loadingFor = null;
  useProductDataStore.setState(EMPTY);
});

/** Currencies without `precision` were stored by an earlier version of the app, so they are never fresh. */
function isFresh({ isLoaded, lastFetchedAt, currencies }: ProductDataFields): boolean {
  return (
    isLoaded &&
    lastFetchedAt !== null &&
    Date.now() - lastFetchedAt < PRODUCT_DATA_TTL_MS &&
    currencies.every((currency) => typeof currency.precision === "number")
  );
}

/** Returns null if the request fails or its reply has no list. The caller then keeps its old list. */
async function readList<T extends object>(request: ReturnType<typeof api.v0.get>): Promise<T[] | null> {
  try {
    return readReply(await request, GENERIC_ERROR_MESSAGE, rows<T>()).payload;
  } catch {
    return null;
  }
}

/**
 * Returns the lists, and loads them on first use. If one of them failed to load, each newly opened screen tries once
 * more. Outdated lists are not reloaded.
 */
export function useProductData() {
  const store = useProductDataStore();
  const { isLoading, isLoaded, lastFetchedAt, loadData } = store;
  const askedAgain = useRef(false);
  useEffect(() => {
    if (isLoading || (isLoaded && (lastFetchedAt !== null || askedAgain.current))) return;
    askedAgain.current = true;
    void loadData();
  }, [isLoaded, isLoading, lastFetchedAt, loadData]);
  return store;
}
