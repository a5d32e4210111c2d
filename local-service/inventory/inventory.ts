/*
 * Registers the routes of the four inventory features, handing each of them the same app and the
 * same shop.
 */
import type { Feature } from "../context";
import { inventoryDocuments } from "./documents";
import { storageLocations } from "./locations";
import { stockDocuments } from "./stock-documents";
import { variantSearch } from "./variants";

export const inventory: Feature = (app, shop) => {
  for (const register of [stockDocuments, inventoryDocuments, variantSearch, storageLocations])
    register(app, shop);
};
