import { Text } from "@/ui/text";

/** Shown next to the title of an inactive variant. Removed variants have it too: they are deactivated, not deleted. */
export const InactiveMark = () => (
  <Text className="rounded-full bg-surface-tertiary px-2 text-[12px]">غیرفعال</Text>
);
