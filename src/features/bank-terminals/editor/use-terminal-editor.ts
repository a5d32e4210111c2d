/*
 * Holds the unsaved form of one terminal apart from the stored record and writes it back on
 * request. The form shown is derived on each render from the draft or, without one, from the
 * newest known record. Saving a known terminal merges the typed values into a freshly loaded
 * record and patches it; saving a new one goes through `MadeOnce`. The draft is dropped only after
 * the request has succeeded.
 */
import { useMemo, useState } from "react";
import { Keyboard } from "react-native";
import { type BankTerminal, bankTerminalListSchema, bankTerminalSchema } from "@/domain/terminals/records";
import { useBranches } from "@/records/branches/api";
import { MadeOnce } from "@/records/made-once";
import { mergeIntoLatest } from "@/records/merge-edits";
import { usePaymentMethods } from "@/records/payment-methods/api";
import { useTerminalAction, useTerminalRequest } from "../kit/use-terminal-request";
import type { TerminalRequest } from "../request";
import {
  type TerminalForm,
  terminalFormOf,
  terminalFormProblems,
  terminalWriteBody,
  withOnlyChoices,
} from "./terminal-form";

/**
 * Ids become strings, as option values: id 7 gives the value "7".
 */
const optionOf = ({ id, name }: { id: number; name: string }) => ({ value: String(id), label: name });

async function change(
  request: TerminalRequest,
  terminal: BankTerminal,
  typed: TerminalForm,
  filled = terminalFormOf(terminal),
) {
  const path = `/bank-terminals/${terminal.id}`;
  // The callback below replaces this with the record it loads, so the write body is built from the
  // record used for the merge and not from an older one.
  let latest = terminal;
  const merged = await mergeIntoLatest(typed, filled, async () => {
    latest = await request(path, bankTerminalSchema);
    return terminalFormOf(latest);
  });
  return request(path, bankTerminalSchema, terminalWriteBody({ ...typed, ...merged }, latest), "PATCH");
}

const newTerminalOnce = (request: TerminalRequest) =>
  new MadeOnce({
    // Compares with the trimmed name, so typing " Till 1 " finds a stored "Till 1". Archived
    // terminals are searched too.
    find: async ({ name }: TerminalForm) => {
      const { items } = await request("/bank-terminals?includeArchived=true", bankTerminalListSchema);
      return items.filter((one) => one.name === name.trim());
    },
    send: (form) => request("/bank-terminals", bankTerminalSchema, terminalWriteBody(form, undefined)),
    change: (made, form) => change(request, made, form),
  });

type Draft = {
  form: TerminalForm;
  terminal?: BankTerminal;
  /** The form before anything was typed. */
  filled: TerminalForm;
};

/** State of the form for one terminal. After saving, the form continues with the saved terminal. */
export function useTerminalEditor(terminal: BankTerminal | undefined) {
  const { request } = useTerminalRequest();
  // Repeated saves share one `MadeOnce` as long as `request` stays the same object.
  const once = useMemo(() => newTerminalOnce(request), [request]);
  const { busy, error, run } = useTerminalAction();
  const branchQuery = useBranches();
  const methodQuery = usePaymentMethods();
  const [saved, setSaved] = useState<BankTerminal>();
  // The unsaved changes. Null if there are none: then the form shows the latest record.
  const [draft, setDraft] = useState<Draft | null>(null);
  const [isChecked, setIsChecked] = useState(false);

  // The newer version wins, and a tie goes to the saved record: saved 5 beats a prop at 4 but
  // gives way to a prop at 6.
  const latest = saved && saved.version >= (terminal?.version ?? 0) ? saved : terminal;
  // A draft keeps the terminal it began with, even if that is undefined, so a refetched prop does
  // not change what is being edited.
  const edited = draft ? draft.terminal : latest;
  const branches = (branchQuery.data ?? []).map(optionOf);
  // The method already linked to the terminal stays in the list even if it has another type.
  const methods = (methodQuery.data ?? [])
    .filter(({ id, type }) => type === "POS_TERMINAL" || id === edited?.paymentMethodId)
    .map(optionOf);
  const form = withOnlyChoices(draft?.form ?? terminalFormOf(latest), branches, methods);
  const problems = terminalFormProblems(form);

  return {
    form,
    // Later edits build on the form as shown but keep the first `filled`, since the merge in
    // `change` needs the values from before typing began.
    edit: (change: Partial<TerminalForm>) =>
      setDraft({
        form: { ...form, ...change },
        terminal: edited,
        filled: draft?.filled ?? terminalFormOf(edited),
      }),
    branches,
    methods,
    /** The terminal as stored on the service, without unsaved changes; undefined for a new one. */
    terminal: edited,
    isChanged: draft !== null,
    isSaved: saved !== undefined && draft === null,
    /** Empty until the user has tried to save. */
    problems: isChecked ? problems : {},
    busy,
    /** True while saving, until the service has responded. `busy` lasts until the queries have been refetched. */
    isSaving: busy && draft !== null && !error,
    error: error ?? branchQuery.error ?? methodQuery.error,
    reloadChoices:
      branchQuery.isError || methodQuery.isError
        ? () => {
            branchQuery.refetch();
            methodQuery.refetch();
          }
        : undefined,
    save: () => {
      setIsChecked(true);
      if (Object.keys(problems).length > 0) return;
      Keyboard.dismiss();
      run(async () => {
        // If this throws, the two lines below do not run, and the typed values stay in the draft
        // for another try.
        setSaved(await (edited ? change(request, edited, form, draft?.filled) : once.make(form)));
        setDraft(null);
        setIsChecked(false);
      });
    },
  };
}
export type TerminalEditorState = ReturnType<typeof useTerminalEditor>;
