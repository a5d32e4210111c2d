/** The gateway's page, if it is nothing but a plain secure address. */
export function paymentUrl(address: string): string {
  const url = new URL(address);
  if (url.protocol !== "https:" || url.username || url.password)
    throw new Error("نشانی درگاه پرداخت معتبر نیست");
  return url.toString();
}
