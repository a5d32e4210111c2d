/*
 * Supplies the branch-specific parts of the record routes that simpleRecords sets up: how a branch
 * is read from a body, shown and protected from deletion. Here read and inUse report a problem as
 * a message string, and otherwise give the new fields or undefined.
 */
import type { Ctx, Feature } from "../context";
import { textOf } from "../reply";
import type { BranchRecord } from "../sample/branches";
import { catalogOf } from "./records";
import { simpleRecords } from "./simple-records";

function showBranch(c: Ctx, branch: BranchRecord) {
  const { branches, pointsOfSale } = catalogOf(c.var);
  return {
    ...branch,
    parent: branches.find((one) => one.id === branch.parentId) ?? null,
    children: branches.filter((one) => one.parentId === branch.id),
    pointOfSales: pointsOfSale.filter((one) => one.branchId === branch.id),
  };
}

export const branches: Feature = (app) => {
  simpleRecords<BranchRecord>(app, {
    path: "/v0/branches",
    title: "شعبه",
    list: (c) => catalogOf(c.var).branches,
    show: showBranch,
    read(c, body, old) {
      const name = textOf(body.name ?? old?.name);
      if (!name) return "نام شعبه را وارد کنید";
      // A parentId that is sent as null, 0 or empty text makes a top-level branch; one that is not
      // sent keeps the old parent.
      const parentId = "parentId" in body ? Number(body.parentId) || null : (old?.parentId ?? null);
      const { branches } = catalogOf(c.var);
      // Climbs from the new parent to the top. If 2 lies under 1, moving 1 under 2 visits 2, then
      // 1, and is refused. Without this check, a loop would keep later climbs from ending.
      for (let above = parentId; above !== null; ) {
        if (above === old?.id) return "یک شعبه نمی‌تواند زیر خودش باشد";
        above = branches.find((one) => one.id === above)?.parentId ?? null;
      }
      return {
        name,
        address: "address" in body ? textOf(body.address) || null : (old?.address ?? null),
        businessId: c.var.business.id,
        parentId,
        storageLocationMode: old?.storageLocationMode ?? "OFF",
      };
    },
    inUse(c, branch) {
      const { branches, products } = catalogOf(c.var);
      if (branches.length === 1) return "فروشگاه دست‌کم یک شعبه می‌خواهد";
      // Rows with quantity 0 do not block deletion.
      const holdsStock = products.some((product) =>
        product.variants.some((one) =>
          one.stock.some((row) => row.branchId === branch.id && row.quantity > 0),
        ),
      );
      return holdsStock ? "این شعبه موجودی کالا دارد" : undefined;
    },
    mayEdit: "settings.branches",
    mayDelete: "settings.branches",
  });
};
