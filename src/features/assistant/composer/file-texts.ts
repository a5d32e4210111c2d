const UNITS = ["B", "KB", "MB", "GB", "TB"];

export function formatFileSize(bytes: number): string {
  if (bytes === 0) return "0 B";
  const power = Math.floor(Math.log(bytes) / Math.log(1024));
  const unit = Math.min(UNITS.length - 1, Math.max(0, power));
  return `${Number((bytes / 1024 ** unit).toFixed(2))} ${UNITS[unit]}`;
}

/** Returns the extension in capitals, or "FILE" if the name has none. */
export function getFileExtension(name: string): string {
  const [, extension] = /\.([^.]*)$/.exec(name) ?? [];
  return extension?.toUpperCase() ?? "FILE";
}
