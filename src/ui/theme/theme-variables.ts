/*
 * Reads the values of the named theme variables from Uniwind.
 */
import { Uniwind } from "uniwind";

export const readThemeVariables = (names: string[]) => Uniwind.getCSSVariable(names);
