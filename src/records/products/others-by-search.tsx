import { Text } from "@/ui/text";

/** The foot of a list that shows only the first of the shop's goods. */
export const OthersBySearch = () => (
  <Text className="py-4 text-center text-[13px] text-muted-foreground">
    کالاهای دیگر را با جستجو پیدا کنید.
  </Text>
);
