import type { LocalFile } from "./file-part";

export async function appendFile(
  form: FormData,
  field: string,
  { uri, name, type }: LocalFile,
): Promise<void> {
  const bytes = await (await fetch(uri)).arrayBuffer();
  form.append(field, new Blob([bytes], { type }), name);
}
