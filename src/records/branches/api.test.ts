/*
 * Checks that branches load even with a storage mode and a point-of-sale type that are not among
 * the known ones. The service's records are changed before the hook mounts, so that the reply
 * carries them.
 */
import { waitFor } from "@testing-library/react";
import { catalogOf } from "../../../local-service/catalog/records";
import { MAIN_SHOP } from "../../../local-service/sample/people";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import { useBranches } from "./api";

test("an unknown value in one branch does not keep the branches from loading", async () => {
  const app = startService();
  await app.signIn("owner");
  const { branches, pointsOfSale } = catalogOf(app.service.at(MAIN_SHOP));
  // The schemas take both members as plain strings; with an enum, one such value would fail the
  // whole list.
  Object.assign(branches[0], { storageLocationMode: "SHELF" });
  Object.assign(pointsOfSale[0], { type: "KIOSK" });
  const read = mountHook(useBranches);
  await waitFor(() => expect(read.current.data).toHaveLength(branches.length));
});
