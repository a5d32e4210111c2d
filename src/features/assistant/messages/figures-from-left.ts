import { isolateLtr } from "@/domain/text/persian";

/** With a sign, or with hyphens as phone numbers have them: "۲-۳ روز" is read from the right. */
const FIGURE =
  /(?<![^\s(])(?:[-−+]|(?=[0۰][\d۰-۹]{2,}-|[\d۰-۹]+-[\d۰-۹]+-))[\d۰-۹](?:[\d۰-۹.,٫٬-]*[\d۰-۹])?[٪%]?(?![\w/۰-۹-])/g;

/** Numbers of cards and phones; other numbers in a row are a list, which begins at the right, as years do. */
const GROUPS =
  /(?<![\d۰-۹] ?)(?:[4-9۴-۹][\d۰-۹]{3}(?: [\d۰-۹]{4}){3}|[0۰][\d۰-۹]{2,3}(?: [\d۰-۹]{2,4}){2,3})(?! ?[\d۰-۹])/g;

/** Persian text would move a minus, and an area code, to the other side of the number, and the first group to the end. */
export const figuresFromLeft = (text: string) => text.replace(FIGURE, isolateLtr).replace(GROUPS, isolateLtr);
