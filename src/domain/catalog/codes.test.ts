import { generateBarcode, hashToDigits, resolveBarcodeSettings } from "./barcode";
import { type CountedIn, createScanGate, type GateRead } from "./scan-gate";
import {
  barcodeLookupCandidates,
  classifyCameraRead,
  isValidGs1Code,
  looksLikeTypedCode,
  type StoodText,
  scanIn,
} from "./scanned-code";

test("a shop's own codes begin alike and carry a true check digit", async () => {
  const code = await generateBarcode({ businessId: "abc" });
  expect(code).toMatch(/^200440[0-9]{7}$/);
  expect(isValidGs1Code(code)).toBe(true);
  expect(hashToDigits("abc", 12)).toBe("044092033114");
});

test("a taken code is never given, and the server is asked at most so many times", async () => {
  const isUnique = jest.fn(async () => false);
  await expect(generateBarcode({ businessId: "abc", isUnique })).rejects.toThrow("یکتا ناموفق بود");
  expect(isUnique).toHaveBeenCalledTimes(12);
  const all = Array.from({ length: 1000 }, (_, n) => ` 2${String(n).padStart(3, "0")} `);
  const settings = { symbology: "code128" as const, prefix: "2", minLength: 4, maxLength: 4 };
  await expect(generateBarcode({ settings, businessId: "abc", existingBarcodes: all })).rejects.toThrow(
    "یکتا",
  );
});

test.each([
  [
    { symbology: "code128", prefix: "ab", minLength: 18, maxLength: 14 },
    { prefix: "AB", minLength: 14, maxLength: 18 },
  ],
  [
    { symbology: "ean13", minLength: 10, prefix: "" },
    { prefix: "", minLength: 13, maxLength: 13 },
  ],
  [
    { symbology: "code128", minLength: 2 },
    { minLength: 4, maxLength: 20 },
  ],
] as const)("settings %j resolve to %j", (settings, resolved) => {
  expect(resolveBarcodeSettings(settings)).toMatchObject(resolved);
});

test.each([
  [{ settings: { prefix: "ab" }, businessId: "abc" }, "فقط شامل عدد"],
  [
    { settings: { symbology: "code128" as const, minLength: 4, maxLength: 4 }, businessId: "abc" },
    "کافی نیست",
  ],
  [{}, "شناسه کسب‌وکار"],
])("no code from %j: %s", async (request, message) => {
  await expect(generateBarcode(request)).rejects.toThrow(message);
});

test.each([
  ["\u200f۶۲۲۱۲۳۴۵۶۷۸۹۱ ", ["6221234567891"]],
  ["0012345678905", ["0012345678905", "012345678905"]],
  ["012345678905", ["012345678905", "0012345678905"]],
  ["01234565", ["01234565", "012345000065", "0012345000065"]],
  ["62212342", ["62212342"]],
  ["", []],
])("%j may be stored as %j", (text, candidates) => {
  expect(barcodeLookupCandidates(text)).toEqual(candidates);
});

test.each([
  ["6221234567891", "ean13", true],
  ["6221234567890", "ean13", null],
  ["62212342", "ean13", true],
  ["ABC1", "code128", false],
  ["ABC", "code128", null],
  ["WIFI:S:shop;;", "code128", null],
  ["AB 12", "code128", null],
  ["123456", "upc_e", false],
  ["1234567", "upc_e", null],
  ["01234565", "upc_e", true],
  ["01234566", "upc_e", null],
])("the read %s as %s is proven: %s", (data, type, verified) => {
  expect(classifyCameraRead({ data, type })?.verified ?? null).toBe(verified);
});

test("a typed code is told from words", () => {
  expect(["ABC-12", "۲۰۱۲۳۴۵۶", "shirt", "A12", "A 123"].filter(looksLikeTypedCode)).toEqual([
    "ABC-12",
    "۲۰۱۲۳۴۵۶",
  ]);
});

/**
 * Types the runs of keys at the cursor, which is the "|" in `field`, with a pause before each run, then presses Enter.
 * Returns the scan that is found, or null.
 */
function scanOf(field: string, runs: string[], number?: "typed") {
  let [before, behind] = field.split("|");
  let now = 0;
  const stood: StoodText[] = [{ text: before + behind, since: now }];
  for (const run of runs) {
    now += 300;
    for (const key of run) {
      now += 5;
      before += key;
      stood.unshift({ text: before + behind, since: now });
    }
  }
  return scanIn(stood, now + 5, number);
}

test.each([
  ["|", ["6264120003707"], "6264120003707"],
  ["|", ["CK-6264120"], "CK-6264120"],
  ["برنج |", ["6264120003707"], "6264120003707"],
  ["|", ["برنج", "CK-20"], "CK-20"],
  ["|", ["iphone", "6264120003707"], "6264120003707"],
  ["9780201379624|", ["6264120003707"], "6264120003707"],
  ["|6264120000102", ["6264120003707"], "6264120003707"],
  // On a busy phone, there can be a pause in the middle of a scan.
  ["|", ["ب", "رنج", "62641200", "03707"], "6264120003707"],
  ["354190023896443|", ["CK", "-20"], "CK-20"],
  ["|", ["A", "5", "2", "s"], null],
  ["|", [" "], null],
  // A number typed by hand, with a pause before Enter. Its last 8 digits happen to be a valid barcode.
  ["|", [..."4563870008", ""], null],
])("in a search with %j a hand scanner has typed %j: %s", (field, runs, code) => {
  expect(scanOf(field, runs)?.code ?? null).toBe(code);
});

test.each([
  [["1.35", "6264120000102"], "1.35", "6264120000102"],
  [["۲/۵", "۶۲۶۴۱۲۰۰۰۰۱۰۲"], "۲/۵", "6264120000102"],
  [["10", "012345678905"], "10", "012345678905"],
  [["1", "0", "6264120000102"], "10", "6264120000102"],
  [["24", "62212342"], "24", "62212342"],
  [["24"], "24", null],
  // On a busy phone, there can be a pause in the middle of a scan.
  [["626412000010", "2"], "", "6264120000102"],
  [["3", "C", "K-20"], "3", "CK-20"],
  [["3", "1405-BLK-32"], "3", "1405-BLK-32"],
  [["1405-", "BLK-32"], "", "1405-BLK-32"],
])("of the keys %j the number %j stays, with the code %s", (runs, number, code) => {
  expect(scanOf("|", runs, "typed") ?? { rest: runs.join(""), code: null }).toEqual({ rest: number, code });
});

describe("the scan gate", () => {
  const aim = { x: 0, y: 0, width: 100, height: 100 };
  const near = { x: 50, y: 50 };
  const far = { x: 90, y: 50 };
  const outside = { x: 116, y: 50 };
  const read = (code: string, at: number, more: Partial<GateRead> = {}) => ({
    code,
    at,
    verified: false,
    ...more,
  });
  const run = (gate: ReturnType<typeof createScanGate>, reads: GateRead[]) =>
    reads.map((next) => gate.sight(next)).map(({ accepted, hint }) => accepted ?? hint?.kind ?? "");

  test.each([
    ["an unproven code needs three reads", [read("A", 0), read("A", 100), read("A", 200)], ["", "", "A"]],
    ["a proven one two", [read("A", 0, { verified: true }), read("A", 900)], ["", "A"]],
    ["old reads do not count", [read("A", 0), read("A", 850), read("A", 1000)], ["", "", ""]],
    [
      "an item is scanned once each time that it is shown",
      [0, 900, 1800, 2700, 2900, 3801, 3802].map((at) => read("A", at, { verified: true })),
      ["", "A", "", "", "hold", "", "A"],
    ],
    [
      "of two codes without positions neither is taken",
      [read("A", 0), read("B", 50), read("A", 100), read("B", 150), read("A", 200)],
      ["", "", "", "", "multiple"],
    ],
  ])("%s", (_, reads, results) => {
    expect(run(createScanGate(), reads)).toEqual(results);
  });

  test("the code nearer to the aim goes first, the other follows", () => {
    const gate = createScanGate({ getAimRect: () => aim });
    const reads = [0, 100, 200].flatMap((at) => [
      read("far", at, { center: far }),
      read("near", at, { center: near }),
    ]);
    expect(run(gate, [...reads, read("far", 300, { center: far })])).toEqual([
      "",
      "",
      "",
      "",
      "",
      "near",
      "far",
    ]);
  });

  test("a code outside the aim counts until positions have proven right", () => {
    const aimTrust = { trusted: false };
    const gate = createScanGate({ getAimRect: () => aim, aimTrust });
    const reads = (code: string, from: number, center: typeof near) =>
      [0, 1].map((step) => read(code, from + step, { center, verified: true }));
    expect(run(gate, reads("A", 0, outside))).toEqual(["", "A"]);
    expect(run(gate, reads("B", 10, near))).toEqual(["", "B"]);
    expect(run(gate, reads("C", 20, outside))).toEqual(["", ""]);
    expect(aimTrust.trusted).toBe(true);
  });

  test("a pause neither releases a held code nor hurries its hint", () => {
    const gate = createScanGate();
    run(gate, [read("A", 0, { verified: true }), read("A", 50)]);
    gate.pause(100);
    gate.resume(10_100);
    expect(run(gate, [read("A", 10_500)])).toEqual([""]);
    expect([gate.isHeld("A", 10_500), gate.isHeld("A", 11_401)]).toEqual([true, false]);
  });

  test.each<[string, CountedIn, number, string, number?]>([
    ["it still lies there, and the camera starts slowly", "this sale", 2800, "hold"],
    ["another piece is shown", "this sale", 3000, "A"],
    ["it was not found", null, 100, "A"],
    ["it lies there in the next sale", "an earlier sale", 1800, "hold"],
    ["the next customer's piece is shown", "an earlier sale", 2000, "A"],
    ["it lies there, and the phone reports a slow start", "an earlier sale", 3300, "hold", 2500],
    ["the next customer's piece is shown after a slow start", "an earlier sale", 3500, "A", 2500],
  ])("a scanned product after a pause: %s", (_, countedIn, shownAfter, result, startsAfter = 0) => {
    const gate = createScanGate();
    const show = (at: number) => run(gate, [read("A", at, { verified: true }), read("A", at)])[1];
    expect(show(0)).toBe("A");
    gate.pause(100);
    gate.resume(10_000, () => countedIn);
    if (startsAfter > 0) gate.start(10_000 + startsAfter);
    expect(show(10_000 + shownAfter)).toBe(result);
    // It is taken away before the next pause. Android also reports a start just after a pause has begun.
    gate.pause(20_000);
    gate.start(20_050);
    gate.resume(30_000, () => countedIn);
    expect(show(30_100)).toBe("A");
  });
});
