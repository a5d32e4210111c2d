import { isolateLtr } from "@/domain/text/persian";

/** With a sign, or with hyphens as phone numbers have them: "۲-۳ روز" is read from the right. */
const FIGURE =
  /(?<![^\s(])(?:[-−+]|(?=[0۰][\d۰-۹]{2,}-|[\d۰-۹]+-[\d۰-۹]+-))[\d۰-۹](?:[\d۰-۹.,٫٬-]*[\d۰-۹])?[٪%]?(?![\w/۰-۹-])/g;

/** Persian text would move a minus, and an area code, to the other side of the number. */
export const figuresFromLeft = (text: string) => text.replace(FIGURE, isolateLtr);
