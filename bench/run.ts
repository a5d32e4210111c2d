import { appSize } from "./app-size";
import { presses } from "./presses";
import { productList } from "./product-list";
import { reply } from "./reply";
import { salesInvoice } from "./sales-invoice";
import { salesTotals } from "./sales-totals";
import { scanning } from "./scanning";
import { startUp } from "./start-up";

/** `npm run bench` prints them all, `npm run bench -- startUp` one. */
const measurements = { startUp, appSize, presses, reply, salesTotals, salesInvoice, productList, scanning };

async function run(names: string[]) {
  const unknown = names.find((name) => !Object.hasOwn(measurements, name));
  if (unknown) throw new Error(`"${unknown}" is none of these: ${Object.keys(measurements).join(", ")}.`);
  for (const [name, measure] of Object.entries(measurements)) {
    if (names.length > 0 && !names.includes(name)) continue;
    for (const figure of await measure())
      console.log(`${figure.name.padEnd(56)} ${figure.value.toFixed(2).padStart(10)} ${figure.unit}`);
  }
}

run(process.argv.slice(2)).catch((error: Error) => {
  console.error(error.message);
  process.exit(1);
});
