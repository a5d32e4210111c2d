import { Text } from "@/ui/text";

/** Footer of a list that is cut off after its first products: the others can be found by searching. */
export const OthersBySearch = () => (
  <Text className="py-4 text-center text-[13px] text-muted-foreground">
    کالاهای دیگر را با جستجو پیدا کنید.
  </Text>
);
