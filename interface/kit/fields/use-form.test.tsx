// @vitest-environment jsdom
import { act, cleanup, render, screen } from "@testing-library/react";
import { StrictMode } from "react";
import { afterEach, expect, it, vi } from "vitest";
import { Kept } from "../page/kept";
import { ToastProvider } from "../toasts/toast-provider";
import { type Form, type FormEdit, type FormOptions, useForm } from "./use-form";

afterEach(cleanup);

const STORED = { title: "Run", note: "", days: [1, 2] };
type Values = typeof STORED;
type Scene = { open?: boolean; initial?: Values; record?: string; shown?: boolean };

interface EditorProps extends Pick<FormOptions<Values, string>, "submit" | "onDone">, Scene {
  tell: (form: Form<Values>) => void;
}

function Editor({ open = true, initial = STORED, tell, ...options }: EditorProps) {
  tell(
    useForm({
      ...options,
      open,
      initial,
      check: ({ title, note }) => ({ title: !title.trim() && "No title", note: note.length > 3 && "Too long" }),
      checkOnBlur: ["note"],
      failureMessage: "Could not save",
      written: ["title", "note"],
    }),
  );
  return null;
}

function openForm({ staysOpen = false } = {}) {
  const saves: (FormEdit<Values> & {
    values: Values;
    resolve: (answer: string) => void;
    reject: (why: unknown) => void;
  })[] = [];
  const submit = (values: Values, edit: FormEdit<Values>) =>
    new Promise<string>((resolve, reject) => saves.push({ ...edit, values, resolve, reject }));
  const onDone = vi.fn();
  let form: Form<Values>;
  const draw = ({ record, shown = true, ...scene }: Scene) => (
    <StrictMode>
      <ToastProvider>
        <Kept shown={shown}>
          <Editor
            key={record}
            {...scene}
            submit={submit}
            onDone={staysOpen ? undefined : onDone}
            tell={(drawn) => (form = drawn)}
          />
        </Kept>
      </ToastProvider>
    </StrictMode>
  );
  const { rerender } = render(draw({}));
  return {
    form: () => form,
    saves,
    onDone,
    show: (scene: Scene) => rerender(draw(scene)),
    type: (field: "title" | "note", text: string) => act(() => form.text(field).onChange(text)),
    save: () => act(() => form.dialog.onSubmit()),
    answer: (index: number) => act(async () => saves[index]?.resolve("saved")),
    fail: (index: number, failure: unknown) => act(async () => saves[index]?.reject(failure)),
  };
}

it.each([
  [{ title: " Run ", days: [1, 2] }, false],
  [{ title: "Walk" }, true],
  [{ days: [1, 2, 3] }, true],
])("after %o it is dirty: %s", (patch, isDirty) => {
  const { form } = openForm();
  act(() => form().set(patch));
  expect(form().isDirty).toBe(isDirty);
});

it("takes over new initial values only when it is opened", () => {
  const { form, show, type, save } = openForm();
  const initial = { ...STORED, title: "Swim" };
  type("title", "");
  save();
  show({ initial });
  show({ initial, open: false });
  expect(form().values.title).toBe("");
  show({ initial });
  expect(form()).toMatchObject({ values: initial, firstError: null, isDirty: false });
});

it("checks a field when it is left or submitted, and then at each key until it is valid", () => {
  const { form, saves, type, save } = openForm();
  type("title", "");
  type("note", "Long");
  expect([form().errors, form().text("title").onBlur]).toEqual([{}, undefined]);
  act(() => form().text("note").onBlur?.());
  expect(form().errors).toEqual({ note: "Too long" });
  save();
  expect([form().errors, saves]).toEqual([{ title: "No title", note: "Too long" }, []]);
  type("title", "W");
  type("title", "");
  expect(form().errors).toEqual({ note: "Too long" });
});

it("sends a form once, and accepts no more typing while it is saved", async () => {
  const { form, saves, onDone, type, answer, fail, save } = openForm();
  type("title", "Walk");
  save();
  type("title", "Walk home");
  expect(form().text("title")).toMatchObject({ value: "Walk", readOnly: true });
  await fail(0, { code: "INTERNAL_ERROR" });
  type("title", "Walk home");
  save();
  await answer(1);
  expect(saves.map(({ values }) => values.title)).toEqual(["Walk", "Walk home"]);
  expect(onDone.mock.calls).toEqual([["saved"]]);
});

it("counts text that is typed while an open form is saved as a new change", async () => {
  const { form, saves, type, answer } = openForm({ staysOpen: true });
  type("title", "Walk");
  act(() => {
    void form().submit({ days: [3] });
    void form().submit();
  });
  expect(saves).toMatchObject([{ values: { title: "Walk", days: [3] }, steps: [{ seen: STORED }] }]);
  type("note", "far");
  expect(form().isSaving).toBe(true);
  await answer(0);
  expect(form()).toMatchObject({ isSaving: false, isDirty: true });
  type("note", "");
  expect(form().isDirty).toBe(false);
  type("note", "far");
  act(() => void form().submit());
  expect(saves.map(({ changed }) => changed)).toEqual([{ title: "Walk", days: [3] }, { note: "far" }]);
});

it("also saves what was taken back after a save without an answer", async () => {
  const { form, saves, type, save, answer, fail } = openForm({ staysOpen: true });
  type("title", "Walk");
  save();
  await fail(0, { code: "NETWORK_ERROR" });
  type("title", "Run");
  expect(form().isDirty).toBe(true);
  save();
  await fail(1, refusal("title"));
  save();
  await answer(2);
  expect(saves.map(({ changed }) => changed)).toEqual([{ title: "Walk" }, { title: "Run" }, { title: "Run" }]);
  expect(saves[2]?.steps.map(({ seen, edited }) => [seen.title, edited.title])).toEqual([
    ["Run", "Walk"],
    ["Walk", "Run"],
  ]);
  expect(form().isDirty).toBe(false);
});

const refusal = (field: string) => ({ code: "VALIDATION_ERROR", details: { [field]: ["Refused"] } });

it.each([
  [refusal("title"), { title: "Refused" }, null],
  [refusal("teamId"), {}, "Refused"],
  [{ code: "INTERNAL_ERROR" }, {}, "Could not save"],
])("stays as typed after %j", async (failure, errors, error) => {
  const { form, saves, onDone, type, save, fail } = openForm();
  type("title", "Walk");
  save();
  await fail(0, failure);
  type("note", "far");
  expect([form().values.title, form().errors, form().dialog.error]).toEqual(["Walk", errors, error]);
  expect(onDone).not.toHaveBeenCalled();
  type("title", "Hike");
  expect(form().errors).toEqual({});
  save();
  expect([saves.length, form().error]).toEqual([2, null]);
});

it.each<[string, Scene[]]>([
  ["opened again", [{ open: false }, {}]],
  ["opened for another record", [{ record: "other" }]],
])("ignores an earlier answer once it is %s", async (_, scenes) => {
  const { form, onDone, show, save, answer } = openForm();
  save();
  scenes.forEach(show);
  save();
  await answer(0);
  expect([onDone.mock.calls.length, form().isSaving]).toEqual([0, true]);
  await answer(1);
  expect(onDone).toHaveBeenCalledOnce();
});

it("tells of a failure that comes after it was closed, and offers only the text that was written", async () => {
  const { form, show, save, fail } = openForm();
  for (const [note, toast] of [
    ["", "Refused"],
    ["Go", "RefusedCopy unsent text"],
  ] as const) {
    show({ open: true });
    act(() => form().set({ note, days: [3] }));
    save();
    show({ open: false });
    await fail(note ? 1 : 0, refusal("title"));
    expect(screen.getAllByRole("alert").at(-1)?.textContent).toBe(toast);
  }
});

it("reports that it is done even if its page is hidden by then", async () => {
  const { onDone, show, save, answer } = openForm();
  save();
  show({ shown: false });
  await answer(0);
  expect(onDone).toHaveBeenCalledOnce();
});
