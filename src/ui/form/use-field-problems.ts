import { useRef, useState } from "react";
import type { TextInput } from "react-native";

/**
 * What keeps a form from being saved, by the name of its field. The first refused save marks the fields at fault and
 * leads to the first of them.
 */
export function useFieldProblems<Name extends string>(problems: Partial<Record<Name, string | false>>) {
  const inputs = useRef<Partial<Record<Name, TextInput | null>>>({});
  const [areMarked, setMarked] = useState(false);
  return {
    /** Whether the form can be saved. */
    check: () => {
      const first = (Object.keys(problems) as Name[]).find((name) => problems[name]);
      setMarked(first !== undefined);
      if (first) inputs.current[first]?.focus();
      return first === undefined;
    },
    fieldOf: (name: Name) => {
      const problem: string | false | undefined = problems[name];
      return {
        ref: (input: TextInput | null) => {
          inputs.current[name] = input;
        },
        error: areMarked && problem ? problem : undefined,
      };
    },
  };
}
