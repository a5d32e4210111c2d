import { Text } from "@/ui/text";

/** Shown next to the title of an inactive variant, such as a removed one: it is only deactivated, not deleted. */
export const InactiveMark = () => (
  <Text className="rounded-full bg-surface-tertiary px-2 text-[12px]">غیرفعال</Text>
);
