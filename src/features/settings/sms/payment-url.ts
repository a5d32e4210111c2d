/** Returns the URL of the gateway's page. Throws unless it is an https URL without a username or password. */
export function paymentUrl(address: string): string {
  const url = new URL(address);
  if (url.protocol !== "https:" || url.username || url.password)
    throw new Error("نشانی درگاه پرداخت معتبر نیست");
  return url.toString();
}
