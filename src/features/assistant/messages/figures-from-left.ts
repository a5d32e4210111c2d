import { isolateLtr } from "@/domain/text/persian";

/** Matches numbers with a sign, or with hyphens like phone numbers. A range like "۲-۳ روز" is read from the right. */
const FIGURE =
  /(?<![^\s(])(?:[-−+]|(?=[0۰][\d۰-۹]{2,}-|[\d۰-۹]+-[\d۰-۹]+-))[\d۰-۹](?:[\d۰-۹.,٫٬-]*[\d۰-۹])?[٪%]?(?![\w/۰-۹-])/g;

/** Matches card and phone numbers written in groups. Other numbers in a row, such as years, are read from the right. */
const GROUPS =
  /(?<![\d۰-۹] ?)(?:[4-9۴-۹][\d۰-۹]{3}(?: [\d۰-۹]{4}){3}|[0۰][\d۰-۹]{2,3}(?: [\d۰-۹]{2,4}){2,3})(?! ?[\d۰-۹])/g;

/**
 * Keeps these numbers left to right within Persian text, which would move a minus sign or area code to the other side
 * of the number, and the first group of a card or phone number to its end.
 */
export const figuresFromLeft = (text: string) => text.replace(FIGURE, isolateLtr).replace(GROUPS, isolateLtr);
