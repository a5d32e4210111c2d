const MINUTE = 60_000;

const ago = (count: number, unit: string) => `${count.toLocaleString("fa-IR")} ${unit} پیش`;

/** How long ago, in the largest unit that fits. */
export function formatElapsedSince(date: Date, now: Date = new Date()): string {
  const elapsed = now.getTime() - date.getTime();
  if (!Number.isFinite(elapsed)) return "";
  if (elapsed < MINUTE) return "لحظاتی پیش";
  const minutes = Math.floor(elapsed / MINUTE);
  if (minutes < 60) return ago(minutes, "دقیقه");
  const hours = Math.floor(minutes / 60);
  if (hours < 24) return ago(hours, "ساعت");
  const days = Math.floor(hours / 24);
  if (days < 30) return ago(days, "روز");
  const months = Math.floor(days / 30);
  if (months < 12) return ago(months, "ماه");
  return ago(Math.max(1, Math.floor(days / 365)), "سال");
}

export function formatReleaseDateTime(date: Date): string {
  if (Number.isNaN(date.getTime())) return "";
  const day = date.toLocaleDateString("fa-IR-u-ca-persian", {
    year: "numeric",
    month: "long",
    day: "numeric",
  });
  const time = date.toLocaleTimeString("fa-IR", { hour: "2-digit", minute: "2-digit" });
  return `${day}، ساعت ${time}`;
}
