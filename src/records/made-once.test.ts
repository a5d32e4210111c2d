/*
 * Makes the same record three times under changing names, with the first two replies lost, and
 * expects a single row with the last name.
 */
import { ApiError } from "@/core/http/reply";
import { MadeOnce } from "./made-once";

test("a record whose change got no answer either is still the same one", async () => {
  const rows: { id: number; name: string }[] = [];
  let lost = 2;
  /** Always saves, but the first two replies are lost. */
  const save = async (id: number, name: string) => {
    rows[id] = { id, name };
    if (lost-- > 0) throw new ApiError("اتصال قطع شد", "unanswered", 0);
    return rows[id];
  };
  const once = new MadeOnce({
    find: async (name: string) => rows.filter((row) => row.name === name),
    // The row count serves as the next id, so a second `send` would add a row and fail the last
    // check.
    send: (name) => save(rows.length, name),
    change: ({ id }, name) => save(id, name),
  });
  await expect(once.make("لیلا")).rejects.toThrow();
  await expect(once.make("لیلا سرمدی")).rejects.toThrow();
  // The lookup still uses the first name, which the second attempt has overwritten, so only the
  // remembered record leads to row 0.
  await once.make("لیلا سرمد");
  expect(rows).toEqual([{ id: 0, name: "لیلا سرمد" }]);
});
