import type { Feature } from "../context";
import { attempts } from "./attempts";
import { bankTerminals } from "./bank-terminals";
import { checkouts } from "./checkouts";
import { diagnostics } from "./diagnostics";
import { executors } from "./executors";
import { refunds } from "./refunds";

export const terminals: Feature = (app, shop) => {
  for (const feature of [bankTerminals, executors, checkouts, attempts, diagnostics, refunds])
    feature(app, shop);
};
