/*
 * Joins the app's fixed descriptions of the tools with the server's list of operations. The server
 * decides what is disabled or coming soon, and the app's own list decides what can be selected.
 */
import {
  MOBILE_STUDIO_OPERATION_TYPES,
  STUDIO_RAIL_ORDER,
  type StudioOperation,
} from "@/domain/studio/operations";
import { STUDIO_MODE_OPTIONS, STUDIO_RAIL_EXTRA_OPERATIONS } from "../../mode-options";
import type { StudioRailTool } from "./tool-rail";

/**
 * Widened to strings, because `includes` on a narrower element type would not accept every
 * `option.value`.
 */
const STARTABLE: readonly string[] = MOBILE_STUDIO_OPERATION_TYPES;

/** Returns the tools in the order of the rail. None is disabled until the server's list has loaded. */
export function railToolsOf(operations: readonly StudioOperation[] | undefined): StudioRailTool[] {
  const options = [...STUDIO_MODE_OPTIONS, ...STUDIO_RAIL_EXTRA_OPERATIONS];
  // A value without a matching option adds nothing, and an option that is missing from
  // STUDIO_RAIL_ORDER is left out.
  return STUDIO_RAIL_ORDER.flatMap((value) => options.filter((option) => option.value === value)).map(
    (option) => {
      // Undefined for every tool while the list loads. Once it has loaded, a tool that the list
      // lacks counts as disabled, because `!undefined` is true.
      const operation = operations?.find(({ operationType }) => operationType === option.value);
      return {
        ...option,
        disabled: operations !== undefined && !operation?.enabled,
        selectable: STARTABLE.includes(option.value),
        comingSoon: operation?.availability === "COMING_SOON",
      };
    },
  );
}
