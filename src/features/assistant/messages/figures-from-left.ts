import { isolateLtr } from "@/domain/text/persian";

/**
 * Matches numbers with a sign, and numbers with hyphens, such as phone numbers and dates. Must not match a range like
 * "۲-۳ روز", which is read from the right.
 */
const FIGURE =
  /(?<![^\s(])(?:[-−+]|(?=[0۰][\d۰-۹]{2,}-|[\d۰-۹]+-[\d۰-۹]+-))[\d۰-۹](?:[\d۰-۹.,٫٬-]*[\d۰-۹])?[٪%]?(?![\w/۰-۹-])/g;

/**
 * Matches grouped bank card numbers, and grouped phone numbers that begin with 0. Other series of numbers, such as
 * years, are read from the right.
 */
const GROUPS =
  /(?<![\d۰-۹] ?)(?:[4-9۴-۹][\d۰-۹]{3}(?: [\d۰-۹]{4}){3}|[0۰][\d۰-۹]{2,3}(?: [\d۰-۹]{2,4}){2,3})(?! ?[\d۰-۹])/g;

/**
 * Keeps signed numbers, bank card numbers, phone numbers and dates with hyphens left to right. In Persian text, the
 * sign would otherwise appear on the other side of the number, and groups of digits in reverse order.
 */
export const figuresFromLeft = (text: string) => text.replace(FIGURE, isolateLtr).replace(GROUPS, isolateLtr);
