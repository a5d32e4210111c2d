/*
 * Tests the draft store against AsyncStorage, and the pure helpers that assign products to
 * pictures and limit a post's text. The store is shared module state, so the steps of the first
 * test build on each other and their order matters.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";
import { readHook } from "../../../../test/read-hook";
import { readStudioDrafts, useStudioDraftHydration, useStudioDraftStore } from "./drafts-store";
import {
  contextsForSelectedImages,
  replaceImageProductContext,
  validateStudioSocialContent,
} from "./social-content";

const KEY = "studio-drafts-v1";
const store = () => useStudioDraftStore.getState();
const stored = async () => JSON.parse((await AsyncStorage.getItem(KEY)) ?? "null");

test("drafts outlive a restart, and an unreadable text does not lock the editors for good", async () => {
  await readStudioDrafts();
  await AsyncStorage.setItem(KEY, JSON.stringify({ drafts: { a: { prompt: "قدیمی" } } }));
  // Loads draft "a" from storage into the store, next to whatever is already in memory.
  await readStudioDrafts();
  store().saveImageDraft("b", { prompt: "تازه" });
  // Discarding an unknown key must leave the state as it is.
  store().discard("nothing");
  // A read first waits for the last queued write, so "b" has been stored by the time this
  // resolves.
  await readStudioDrafts();
  expect(await stored()).toMatchObject({
    drafts: { a: { prompt: "قدیمی" } },
    imageDrafts: { b: { prompt: "تازه" } },
  });

  await AsyncStorage.setItem(KEY, "{broken");
  await readStudioDrafts();
  expect(readHook(useStudioDraftHydration)).toBe("failed");
  // After a failed read, saving changes only the memory; the unreadable text must stay in storage.
  store().save("c", { prompt: "میان راه" });
  expect(await AsyncStorage.getItem(KEY)).toBe("{broken");

  // The second read finds the same text, so it moves it aside and unlocks the editors.
  await readStudioDrafts();
  expect(readHook(useStudioDraftHydration)).toBe("ready");
  expect(await AsyncStorage.getItem(`${KEY}-unreadable`)).toBe("{broken");
  await readStudioDrafts();
  expect(await stored()).toMatchObject({ drafts: { c: { prompt: "میان راه" } } });
});

const context = (name: string, ...inputAssetIds: string[]) => ({ name, details: "", inputAssetIds });

test("each picture shows one product", () => {
  // With "2" and "3" selected, the first entry keeps only "2". The second has a blank name, no
  // details and no product, so it is dropped; the third survives through its `productId` alone.
  const both = [context("کاسه", "1", "2"), context(" ", "3"), { ...context("", "3"), productId: 7 }];
  expect(contextsForSelectedImages(both, ["2", "3"])).toEqual([
    context("کاسه", "2"),
    { ...context("", "3"), productId: 7 },
  ]);
  // The old product of picture "3" had no other picture and disappears, and the new one is
  // appended with "3" as its picture.
  expect(
    replaceImageProductContext([context("کاسه", "1", "2"), context("لیوان", "3")], "3", context("قوری")),
  ).toEqual([context("کاسه", "1", "2"), context("قوری", "3")]);
});

// Blank highlights do not count and the others are measured trimmed, so five plus a blank pass, as
// do 250 characters plus a space. When headline and caption are both too long, the headline is
// reported.
test.each([
  [{ highlights: ["۱", "۲", "۳", "۴", "۵", " "] }, null],
  [{ highlights: ["۱", "۲", "۳", "۴", "۵", "۶"] }, "حداکثر ۵ نکته"],
  [{ highlights: [`${"آ".repeat(250)} `] }, null],
  [{ headline: "آ".repeat(201), caption: "آ".repeat(32_001) }, "حداکثر ۲۰۰ نویسه"],
  [{ caption: "آ".repeat(32_001) }, "حداکثر ۳۲۰۰۰ نویسه"],
])("the text of a post is limited", (fields, problem) => {
  const message = validateStudioSocialContent({ headline: "", highlights: [], caption: "", ...fields });
  if (problem) expect(message).toContain(problem);
  else expect(message).toBeNull();
});
