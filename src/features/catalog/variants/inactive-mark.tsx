import { Text } from "@/ui/text";

/**
 * Shown next to the title of an inactive variant. This includes variants that were removed in an earlier save, because
 * they are deactivated, not deleted.
 */
export const InactiveMark = () => (
  <Text className="rounded-full bg-surface-tertiary px-2 text-[12px]">غیرفعال</Text>
);
