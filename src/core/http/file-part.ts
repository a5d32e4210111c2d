import { File } from "expo-file-system";

export type LocalFile = { uri: string; name: string; type: string };

/**
 * Adds a file of the phone to a multipart form. The platform's fetch refuses parts that name only an address, so
 * the part carries a reader of the file.
 */
export async function appendFile(
  form: FormData,
  field: string,
  { uri, name, type }: LocalFile,
): Promise<void> {
  const file = new File(uri);
  form.append(field, { name, type, bytes: () => file.bytes() } as unknown as Blob);
}
