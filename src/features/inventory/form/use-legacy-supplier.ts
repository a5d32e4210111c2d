import { useCallback, useEffect } from "react";
import { useStore } from "zustand";
import { fetchSupplierByNumber } from "@/records/suppliers/api";
import type { DocumentForm } from "./document-form";

/**
 * Looks up the supplier of an older draft that contains only the supplier's number. Returns a function that repeats the
 * lookup, for when the user saves and the supplier is still missing.
 */
export function useLegacySupplier(form: DocumentForm) {
  const number = useStore(form, ({ legacySupplierNumber, supplierPartyId }) =>
    supplierPartyId ? null : legacySupplierNumber,
  );
  const find = useCallback(async () => {
    if (number === null) return;
    try {
      const supplier = await fetchSupplierByNumber(number);
      form.setState((document) =>
        document.legacySupplierNumber === number && !document.supplierPartyId
          ? { supplierPartyId: supplier?.partyId ?? null, legacySupplierNumber: null }
          : document,
      );
    } catch {}
  }, [form, number]);
  useEffect(() => {
    void find();
  }, [find]);
  return find;
}
