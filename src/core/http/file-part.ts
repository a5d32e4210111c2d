import { File } from "expo-file-system";

export type LocalFile = { uri: string; name: string; type: string };

/**
 * Adds a file on the phone to a multipart form. Expo's `fetch` rejects parts that have only a `uri`, so the part has a
 * function that reads the file.
 */
export async function appendFile(
  form: FormData,
  field: string,
  { uri, name, type }: LocalFile,
): Promise<void> {
  const file = new File(uri);
  form.append(field, { name, type, bytes: () => file.bytes() } as unknown as Blob);
}
