/*
 * Runs the studio's request helpers against a test service that is started and signed in before
 * each test. Most tests go through `fetchStudio` or a helper for uploads, voice or products, and
 * check the value or the error that comes out. Two groups need no network: they pass plain objects
 * to `parseStudioCatalogProduct` and `studioRunBody`.
 */
import { rows } from "@/core/http/shape";
import { useBusinessStore } from "@/core/session/business-store";
import { startService } from "../../../test/service";
import { connectUploads } from "../../../test/uploads";
import {
  fetchStudioCatalogProduct,
  fetchStudioCatalogProducts,
  parseStudioCatalogProduct,
} from "./catalog-products";
import { fetchStudio } from "./requests";
import { studioRunBody } from "./runs/actions";
import { transcribeStudioVoice } from "./transcribe-voice";
import { uploadStudioInputImage } from "./upload-input";

const PATH = "/v0/assets/studio/operations";
/**
 * The fallback "نشد" is the message expected below when a reply gives no reason of its own.
 */
const read = () => fetchStudio(PATH, { method: "GET" }, "نشد", rows());

let app: ReturnType<typeof startService>;
beforeEach(async () => {
  app = startService();
  await app.signIn("owner");
});

test("a reply for a business that the user has left is dropped", async () => {
  // The business id is remembered as soon as `read()` is called, so the switch on the next line is
  // noticed by `beforeSend` and the GET never goes out.
  const early = read();
  useBusinessStore.setState({ currentBusinessId: "another" });
  await expect(early).rejects.toThrow("فروشگاه تغییر کرده است");
  expect(app.calls()).not.toContain(`GET ${PATH}`);

  await app.signIn("owner");
  app.service.next(PATH, { slow: 20 });
  // The reply takes 20 ms and the switch comes after 10 ms. By then the request has passed
  // `beforeSend`, so only the second check, after the reply, can reject it.
  const late = read();
  await new Promise((resolve) => setTimeout(resolve, 10));
  useBusinessStore.setState({ currentBusinessId: "another" });
  await expect(late).rejects.toThrow("فروشگاه تغییر کرده است");
});

test.each<[string, Response, string | unknown[]]>([
  ["without a payload", Response.json({ success: true }), "نشد"],
  ["without a body", new Response(null, { status: 204 }), "نشد"],
  ["with a blank message", Response.json({ message: " ", error: "بسته است" }, { status: 500 }), "بسته است"],
  ["refused with status 200", Response.json({ success: false, payload: [], message: "نه" }), "نه"],
  ["that only has an empty payload", Response.json({ payload: [] }), []],
])("a reply %s", async (_, response, result) => {
  globalThis.fetch = async () => response;
  // Turning a rejection into its message lets one assertion cover both outcomes: a string for a
  // refused reply, an array for an accepted payload.
  await expect(read().catch((error: Error) => error.message)).resolves.toEqual(result);
});

test("a picture goes up and comes back with its id; a recording comes back as text", async () => {
  const network = connectUploads(app.service);
  const fetchPage = globalThis.fetch;
  // In a browser, a picked file has a `blob:` URL, and fetching it returns the file.
  globalThis.fetch = async (input, init) =>
    String(input).startsWith("blob:") ? new Response("bytes") : fetchPage(input, init);
  // Progress is expected to be reported just once, at 100.
  const percents: number[] = [];
  const sent = await uploadStudioInputImage({
    uri: "blob:x/1",
    onProgress: (percent) => percents.push(percent),
  });
  // The name is generated from digits and does not come from the `blob:` URI, which has no file
  // name.
  expect(sent.asset).toMatchObject({ id: sent.assetId, name: expect.stringMatching(/^studio-\d+\.jpg$/) });
  expect(percents).toEqual([100]);
  await expect(transcribeStudioVoice("blob:x/2")).resolves.toBe("روی میز چوبی با نور گرم عصر");
  // The same call succeeded a line earlier, so the lost connection alone explains the rejection.
  network.isDown = true;
  await expect(transcribeStudioVoice("blob:x/2")).rejects.toThrow();
});

test("products are found with their photos", async () => {
  const [first] = await fetchStudioCatalogProducts(" قابلمه | چدنی ");
  // The outer spaces are trimmed and the `|` becomes a space. With the spaces on either side of
  // it, that makes three between the words.
  expect(app.calls().at(-1)).toContain(`&q=${encodeURIComponent("قابلمه   چدنی")}`);
  expect(first).toMatchObject({
    name: "قابلمه چدنی ۲۴ سانتی‌متری",
    primaryImage: { assetId: "picture-cookware" },
  });
  await expect(fetchStudioCatalogProduct(first.id)).resolves.toMatchObject({ name: first.name });
  // A fractional id is refused with a message about the id itself.
  await expect(fetchStudioCatalogProduct(1.5)).rejects.toThrow("شناسه محصول معتبر نیست.");
});

/**
 * The id "inner" differs from "a" to show that an entry's own `assetId` wins over the id of its
 * nested asset. The second case has no `assetId`, so the nested "b" is used.
 */
const asset = { id: "inner", url: "u" };
test.each<[string, object, unknown]>([
  [
    "a video and a hidden photo are passed over",
    {
      assets: [
        { type: "VIDEO", asset },
        { isActive: false, asset },
        { assetId: "a", asset },
      ],
    },
    { assetId: "a", url: "u", thumbnailUrl: "u" },
  ],
  [
    "a photo without an address takes the product's",
    { imageUrl: "p", assets: [{ asset: { id: "b" } }] },
    { assetId: "b", url: "p", thumbnailUrl: "p" },
  ],
  ["an address alone is no photo", { imageUrl: "p" }, null],
])("%s", (_, fields, photo) => {
  expect(parseStudioCatalogProduct({ id: 1, name: "x", ...fields }).primaryImage).toEqual(photo);
});

test("an order leaves out what is not set, but says when there is no logo", () => {
  const order = {
    operationType: "SOCIAL_CONTENT",
    logoAssetId: null,
    prompt: null,
    aspectRatio: null,
  } as const;
  // `prompt` and `aspectRatio` are in `DROPPED_WHEN_NULL` and disappear; `logoAssetId` is not, so
  // its null is sent.
  expect(studioRunBody(order)).toEqual({ operationType: "SOCIAL_CONTENT", logoAssetId: null });
});
