import "./app-fonts";
import { fillSlots } from "./fill-slots";
import { knownPlace } from "./known-place";
import { provideRandomSource } from "./random-source";
import { readAhead } from "./read-ahead";
import { restoreLastStart } from "./restore-last-start";

provideRandomSource();
fillSlots();
void restoreLastStart().then(() => readAhead(knownPlace()));
