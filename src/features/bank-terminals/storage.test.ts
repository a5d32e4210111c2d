/*
 * Tests the journal of payment attempts and the local state against real database files, including
 * crashes, damage, locks and a file that cannot be opened. Each test gets a new `TestPhone`, and
 * calling `start()` again without closing anything stands for an app that was interrupted. Some
 * tests reach around the app and change the files directly, through a second connection or through
 * `node:fs`. The tests of unreadable files also go through the context functions, because a broken
 * file must not block a change of business for people it does not concern.
 */
import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { type BusinessMembership, useBusinessStore } from "@/core/session/business-store";
import {
  isTerminalAttemptUnresolved,
  type TerminalAttempt,
  terminalBankStates,
  terminalPostingStates,
} from "@/domain/terminals/attempt";
import { Toast } from "@/ui/toast";
import { openTestDatabase } from "../../../test/sqlite";
import { TestPhone } from "../../../test/terminal-phone";
import { getFrozenTerminalWorkflow, withTerminalContextChange } from "./context";
import { getOrCreateBankTerminalCredential } from "./credential";
import { JOURNAL_FILE, LOCAL_STATE_FILE } from "./damaged-files";
import { openBankTerminalJournal } from "./journal";
import { openTerminalLocalState } from "./local-state";

const scope = { businessId: "shop-1", executorId: "phone-1" };
/**
 * The default is the first version of an attempt, as `insert` gets it here. `change` replaces
 * top-level fields only, so a changed intent has to be given whole.
 */
const attempt = (attemptId: string, change: Partial<TerminalAttempt> = {}): TerminalAttempt => ({
  intent: {
    attemptId,
    checkoutId: "checkout-1",
    paymentPartId: "part-1",
    terminalId: "terminal-1",
    terminalRevision: 1,
    profileId: "novin-pcpos-5",
    endpoint: { host: "192.168.1.20", port: 8888 },
    executorId: "phone-1",
    amountRial: 120000,
    currency: "IRR",
    requestReference: attemptId,
  },
  version: 1,
  bankState: "PREPARED",
  postingState: "NOT_READY",
  createdAt: "2024-05-01T10:20:30.123Z",
  updatedAt: "2024-05-01T10:20:30.123Z",
  ...change,
});

let phone: TestPhone;
beforeEach(() => {
  phone = new TestPhone();
  phone.start();
});
afterEach(() => phone.remove());

describe("the journal", () => {
  test("turns a purchase that a crash interrupted into an unknown one, and leaves the rest alone", async () => {
    const journal = await openBankTerminalJournal(scope);
    // The state doubles as the attempt id, which makes the expected list below readable. Each
    // attempt is inserted as `PREPARED` with version 1, and all but the first are then moved to
    // their state with version 2.
    for (const bankState of ["PREPARED", "ARMED", "IN_PROGRESS", "CANCEL_REQUESTED", "DECLINED"] as const) {
      await journal.insert(attempt(bankState));
      if (bankState !== "PREPARED")
        await journal.compareAndSet(attempt(bankState, { version: 2, bankState }), 1);
    }
    // The first journal is deliberately not closed, as in a crash.
    phone.start();
    const opened = await openBankTerminalJournal(scope);
    const states = (await opened.listUnresolved()).map(({ intent, bankState, version }) => [
      intent.attemptId,
      bankState,
      version,
    ]);
    // Recovery counts as a change of its own: `ARMED` goes from version 2 to `UNKNOWN` with
    // version 3. `PREPARED` and `DECLINED` keep their versions, but are still listed as
    // unresolved.
    expect(states).toEqual([
      ["ARMED", "UNKNOWN", 3],
      ["CANCEL_REQUESTED", "UNKNOWN", 3],
      ["DECLINED", "DECLINED", 2],
      ["IN_PROGRESS", "UNKNOWN", 3],
      ["PREPARED", "PREPARED", 1],
    ]);
    // The same executor under another business must not see the attempt.
    const other = await openBankTerminalJournal({ ...scope, businessId: "shop-2" });
    expect(await other.read("ARMED")).toBeNull();
  });

  test("lists every attempt that still needs work, whatever its states are", async () => {
    const journal = await openBankTerminalJournal(scope);
    const expected: string[] = [];
    for (const bankState of terminalBankStates)
      for (const postingState of terminalPostingStates)
        for (const coordinationState of [undefined, "HELD", "RELEASED"] as const)
          for (const hasReceipt of [false, true]) {
            // `join` turns an undefined state into an empty part, so an id can look like
            // `PREPARED-NOT_READY--false`. Each combination still gets its own id.
            const id = [bankState, postingState, coordinationState, hasReceipt].join("-");
            const bill = { terminalBankId: "1", amountRial: 120000, requestReference: id, rrn: "1" };
            const receipt = hasReceipt ? bill : undefined;
            const change = { version: 2, bankState, postingState, coordinationState, receipt };
            await journal.insert(attempt(id));
            await journal.compareAndSet(attempt(id, change), 1);
            // The domain function decides what is expected, so this fails if the journal's own
            // selection and that function no longer agree.
            if (isTerminalAttemptUnresolved(attempt(id, change))) expected.push(id);
          }
    const listed = (await journal.listUnresolved()).map(({ intent }) => intent.attemptId);
    // All attempts have the same creation time, so the order compared here is that of the ids.
    expect(listed).toEqual(expected.sort());
  });

  test("stores one version after the other and refuses everything else", async () => {
    const journal = await openBankTerminalJournal(scope);
    const next = attempt("a", { version: 2, bankState: "ARMED" });
    expect(await journal.insert(attempt("a"))).toBe(true);
    expect(await journal.insert(attempt("a", { createdAt: "later" }))).toBe(false);
    expect(await journal.compareAndSet(next, 1)).toBe(true);
    // The stored version is now 2, so a repeated write that expects 1 returns false and does not
    // throw.
    expect(await journal.compareAndSet(next, 1)).toBe(false);
    expect(await journal.read("a")).toEqual(next);

    const other = { ...next.intent, amountRial: 5 };
    // The stored version is 2, so only 3 may follow; 5 skips ahead. The other rows have the right
    // version but change something that must stay fixed. The last one also changes the intent, yet
    // the scope error is expected, so the scope has to be checked before the intent.
    const refused: [TerminalAttempt, number, string][] = [
      [{ ...next, version: 5 }, 2, "BANK_TERMINAL_INVALID_JOURNAL_VERSION"],
      [{ ...next, version: 3, intent: other }, 2, "BANK_TERMINAL_INTENT_CONFLICT"],
      [{ ...next, version: 3, createdAt: "later" }, 2, "BANK_TERMINAL_JOURNAL_CORRUPT"],
      [
        { ...next, version: 3, intent: { ...next.intent, executorId: "phone-2" } },
        2,
        "BANK_TERMINAL_EXECUTOR_SCOPE_CONFLICT",
      ],
    ];
    for (const [record, version, message] of refused) {
      await expect(journal.compareAndSet(record, version)).rejects.toThrow(message);
    }
    // Not awaited before `close()`: a read that has already started must still deliver its result,
    // while one that starts after closing is refused.
    const reading = journal.read("a");
    await journal.close();
    expect(await reading).toEqual(next);
    await expect(journal.read("a")).rejects.toThrow("BANK_TERMINAL_JOURNAL_CLOSED");
  });

  test("does not touch the file of a newer app, and names a damaged one", async () => {
    const journal = await openBankTerminalJournal(scope);
    await journal.insert(attempt("a"));
    await journal.close();
    const file = openTestDatabase(phone.file("bank-terminal-journal-v1.db"));
    // The file itself stays readable here. Only the row is wrong, because its payload is no longer
    // a valid attempt.
    await file.exec("UPDATE terminal_attempts SET payload = '{}', bank_state = 'ARMED'");
    await expect(openBankTerminalJournal(scope)).rejects.toThrow("BANK_TERMINAL_JOURNAL_CORRUPT");
    // The bad row is still in the file, so this error shows that the file's version is checked
    // before its rows are read.
    await file.exec("PRAGMA user_version = 2");
    await expect(openBankTerminalJournal(scope)).rejects.toThrow("BANK_TERMINAL_JOURNAL_NEWER_RUNTIME");
    await file.close();
    await expect(openBankTerminalJournal({ ...scope, executorId: "a b" })).rejects.toThrow(
      "BANK_TERMINAL_INVALID_SCOPE",
    );
  });
});

describe("a file that cannot be read", () => {
  afterEach(() => jest.restoreAllMocks());

  // Runs once for each file, with the other one left intact.
  test.each([JOURNAL_FILE, LOCAL_STATE_FILE])(
    "when %s is damaged, it is kept, told of once, and holds up nobody",
    async (name) => {
      const state = await openTerminalLocalState();
      await state.claim("cart:shop-1", "sale-1", { workflowId: "sale-1" });
      await state.claim("guard:terminal-1", "a", { token: "a", businessId: "shop-1" });
      const journal = await openBankTerminalJournal(scope);
      await journal.insert(attempt("a"));
      phone.kill();
      // The first page stays intact, so the file opens and the damage is found only when the rest is read.
      const damaged = readFileSync(phone.file(name)).fill(0x7f, 4096);
      writeFileSync(phone.file(name), damaged);

      const notice = jest.spyOn(Toast, "show").mockReturnValue("");
      // The first start finds the damage. The second has to work with the replacement and must not
      // show the notice again.
      for (let start = 0; start < 2; start++) {
        phone.start();
        expect(await getFrozenTerminalWorkflow("shop-1")).toBeNull();
        await withTerminalContextChange(async () => {});
      }
      expect(notice).toHaveBeenCalledTimes(1);
      expect(readFileSync(phone.file(`${name}.damaged`))).toEqual(damaged);
      const left = await (await openBankTerminalJournal(scope)).listUnresolved();
      // Attempt `a` is lost only if the journal was the damaged file. Damage to the local state
      // must leave it in the list.
      expect(left).toHaveLength(name === JOURNAL_FILE ? 0 : 1);
    },
  );

  test("on a full phone it holds up only who has taken card payments on it", async () => {
    useBusinessStore.setState({ businesses: [{ businessId: "shop-1" } as BusinessMembership] });
    // Simulates a full phone: a folder with the database's name cannot be opened either.
    mkdirSync(phone.file(LOCAL_STATE_FILE));
    expect(await getFrozenTerminalWorkflow("shop-1")).toBeNull();
    await withTerminalContextChange(async () => {});
    // This has to succeed although the local state cannot be opened. From here on the business has
    // a credential, so the same two calls must now fail and not report that nothing is pending.
    await getOrCreateBankTerminalCredential("shop-1");
    await expect(getFrozenTerminalWorkflow("shop-1")).rejects.toThrow("not open");
    await expect(withTerminalContextChange(async () => {})).rejects.toThrow("not open");
  });

  test("a busy one stays in its place", async () => {
    await (await openTerminalLocalState()).claim("guard:1", "a", { by: "a" });
    phone.start();
    const other = openTestDatabase(phone.file(LOCAL_STATE_FILE));
    // Holds the file's lock from a second connection, so that opening fails although nothing is
    // damaged.
    await other.exec("BEGIN EXCLUSIVE");
    await expect(openTerminalLocalState()).rejects.toThrow("locked");
    await other.exec("ROLLBACK");
    await other.close();
    // The entry is still there, so the locked file was not replaced by an empty one.
    expect(await (await openTerminalLocalState()).get("guard:1")).toEqual({ by: "a" });
  });
});

describe("the local state", () => {
  test("belongs to whoever claimed it, all entries of a claim or none", async () => {
    const state = await openTerminalLocalState();
    await state.claim("guard:1", "a", { by: "a" });
    // A second claim by the same owner succeeds but keeps the first payload, as the last check of
    // this test shows.
    await state.claim("guard:1", "a", { by: "a again" });
    const both = [
      { key: "cart:1", owner: "b", payload: 1 },
      { key: "guard:1", owner: "b", payload: 2 },
    ];
    // `cart:1` is free and comes first, but `guard:1` belongs to `a`. The whole claim has to be
    // undone, so `cart:1` must be empty afterwards.
    await expect(state.claimMany(both)).rejects.toThrow("BANK_TERMINAL_BUSY");
    await expect(state.put("guard:1", "b", 3)).rejects.toThrow("BANK_TERMINAL_LOCAL_STATE_CONFLICT");
    // Removing with the wrong owner does not throw; it just leaves the entry in place.
    await state.remove("guard:1", "b");
    expect(await state.get("cart:1")).toBeNull();
    expect(await state.get("guard:1")).toEqual({ by: "a" });
  });

  test("survives a crash and keeps businesses apart whose ids look alike", async () => {
    const state = await openTerminalLocalState();
    await state.claim("workflow:a_b:2", "x", 2);
    await state.claim("workflow:a_b:1", "x", 1);
    // In an SQL `LIKE` pattern, `_` matches any one character, so an unescaped prefix
    // `workflow:a_b:` would also find this key.
    await state.claim("workflow:acb:1", "x", 3);
    phone.start();
    // 2 was claimed before 1, so the result follows the keys and not the order of the claims.
    expect(await (await openTerminalLocalState()).list("workflow:a_b:")).toEqual([1, 2]);
  });
});
