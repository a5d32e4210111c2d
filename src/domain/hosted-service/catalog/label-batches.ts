export const LABEL_BATCH_SIZE = 200;

/** Splits a long print job into batches. The copies of one item may be spread over several batches. */
export function splitLabelBatches<Item extends { copies?: number }>(
  items: readonly Item[],
  batchSize: number = LABEL_BATCH_SIZE,
): Item[][] {
  const size = Math.max(1, Math.floor(batchSize) || 1);
  const batches: Item[][] = [];
  let room = 0;
  for (const item of items) {
    let copies = Math.floor(item.copies ?? 1);
    while (copies > 0) {
      if (room === 0) {
        batches.push([]);
        room = size;
      }
      const taken = Math.min(copies, room);
      batches[batches.length - 1].push({ ...item, copies: taken });
      copies -= taken;
      room -= taken;
    }
  }
  return batches;
}
