/** One spelling for what keyboards write apart. */
export const foldSearchText = (text: string) =>
  text
    .trim()
    .toLowerCase()
    .replace(/[۰-۹]/g, (digit) => String(digit.charCodeAt(0) & 0xf))
    .replace(/ي/g, "ی")
    .replace(/ك/g, "ک");
