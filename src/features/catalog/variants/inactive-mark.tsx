import { Text } from "@/ui/text";

/** Beside the title of a variant that is no longer sold: one that was taken away stays with its product. */
export const InactiveMark = () => (
  <Text className="rounded-full bg-surface-tertiary px-2 text-[12px]">غیرفعال</Text>
);
