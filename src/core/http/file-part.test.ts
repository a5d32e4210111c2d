const mockRead = async (uri: string) => new TextEncoder().encode(`what ${uri} holds`);
jest.mock("expo-file-system", () => ({
  File: jest.fn((uri: string) => ({ bytes: () => mockRead(uri) })),
}));
// The phone's version of the module, not `file-part.web.ts`.
const { appendFile } = jest.requireActual<typeof import("./file-part")>("./file-part.ts");
/** Encodes a form as `fetch` does on a phone. */
const { convertFormDataAsync } = jest.requireActual("expo/src/winter/fetch/convertFormData");

test("a phone sends what the file holds", async () => {
  const parts: unknown[] = [];
  const form = { append: (...part: unknown[]) => parts.push(part), entries: () => parts };
  const photo = { uri: "file:///photo.jpg", name: "photo.jpg", type: "image/jpeg" };
  await appendFile(form as unknown as FormData, "file", photo);
  const { body } = await convertFormDataAsync(form);
  expect(new TextDecoder().decode(body)).toContain(
    'name="file"; filename="photo.jpg"\r\ncontent-type: image/jpeg\r\n\r\nwhat file:///photo.jpg holds',
  );
});
