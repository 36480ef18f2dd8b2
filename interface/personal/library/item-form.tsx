import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import type { ProductivityScope } from "../../core/teams/productivity-scope";
import { isSameFormValue, validateProductivityTitleError } from "../../kit/fields/forms";
import { type FormEdit, type FormProblems, useForm } from "../../kit/fields/use-form";
import { PersonalComposeDescription, PersonalComposeTitle } from "../../kit/form-dialog/compose-fields";
import { PersonalFormDialog } from "../../kit/form-dialog/personal-form-dialog";
import { useToast } from "../../kit/toasts/toast-provider";
import type { ItemDialog } from "./item-dialog";
import { checkSharing, LibrarySharingField, type SharedItem, type SharingValues, sharingValuesOf } from "./sharing";
import { discardUnsavedDescription, latestDescription } from "./unsaved-texts";
import "./item-form.css";

/** In English. */
export interface ItemFormTexts {
  noun: string;
  create: Record<"idPrefix" | "title" | "placeholder" | "submit" | "saved" | "failed", string>;
  edit: Record<"idPrefix" | "title" | "placeholder" | "saved" | "failed", string>;
}

interface DescribedItem extends SharedItem {
  id: string;
  title: string;
  description: string | null;
}

/** The values that the forms of all kinds have. */
export interface ItemValues extends SharingValues {
  title: string;
  description: string;
}

export const itemValuesOf = (item: DescribedItem | null): ItemValues => ({
  title: item?.title ?? "",
  description: item ? latestDescription(item) : "",
  ...sharingValuesOf(item),
});

export const createdText = ({ title, description }: ItemValues) => ({
  title: title.trim(),
  ...(description.trim() && { description: description.trim() }),
});

/** Null removes the description. */
export const editedText = ({ title, description }: Partial<ItemValues>) => ({
  ...(title !== undefined && { title: title.trim() }),
  ...(description !== undefined && { description: description.trim() || null }),
});

interface ItemFormOptions<Item, Values, Patch> {
  dialog: ItemDialog<Item>;
  texts: ItemFormTexts;
  initial: Values;
  /** Further checks. The title and the sharing are always checked. */
  check?: (values: Values) => FormProblems<Values>;
  create: (values: Values) => Promise<unknown>;
  /** Returns only what the user has changed. Lists are changed as `stored` has them. */
  patchOf: (stored: Item, edit: ItemEdit<Values>) => Patch;
  update: (id: string, patch: Patch | ((stored: Item) => Patch)) => Promise<unknown>;
}

export interface ItemEdit<Values> extends FormEdit<Values> {
  values: Values;
}

/** The form of an `ItemFormDialog`. Creates an item, or edits the dialog's one. */
export function useItemForm<Item extends DescribedItem, Values extends ItemValues, Patch extends object>(
  options: ItemFormOptions<Item, Values, Patch>,
) {
  const { dialog, texts, initial, check, create, patchOf, update } = options;
  const { t } = useTranslation();
  const { toast } = useToast();
  const { item } = dialog;
  const { saved, failed, idPrefix } = item ? texts.edit : texts.create;
  const form = useForm({
    open: dialog.open,
    initial,
    check(values) {
      const own: FormProblems<Values> = check?.(values) ?? {};
      return { ...own, ...checkSharing(values), title: validateProductivityTitleError(values.title, texts.noun) };
    },
    async submit(values, edit) {
      if (item) {
        const { steps } = edit;
        // The form may have been opened with a description that the detail pane is still saving.
        const isDoubtful = steps.some(({ seen }) => !isSameFormValue(seen.description, item.description));
        const changed = { ...edit.changed, ...(isDoubtful && { description: values.description }) };
        const patch = (stored: Item) => patchOf(stored, { values, changed, steps });
        if (Object.keys(changed).length > 0) {
          // Only lists have to be read anew first, and an item that an earlier save may have changed.
          const isOutdated = steps.length > 1 || Object.values(changed).some(Array.isArray);
          await update(item.id, isOutdated ? patch : patch(item));
        }
        discardUnsavedDescription(item.id);
      } else {
        await create(values);
      }
      toast.success(t(saved));
    },
    failureMessage: failed,
    written: ["title", "description"],
    onDone: dialog.close,
  });
  return { ...form, idPrefix };
}

interface ItemFormDialogProps {
  dialog: Pick<ItemDialog<DescribedItem>, "open" | "item">;
  texts: ItemFormTexts;
  scope: ProductivityScope;
  form: Pick<ReturnType<typeof useForm<ItemValues>>, "values" | "errors" | "dialog"> & {
    set: (change: Partial<ItemValues>) => void;
  };
  onCancel: () => void;
  /** Further fields, shown between the description and the sharing. */
  children: ReactNode;
}

const FIELDS_WITH_MESSAGE = ["title", "daysOfWeek", "visibility", "sharedWithUserIds"];

export function ItemFormDialog({
  dialog: { open, item },
  texts,
  scope,
  form,
  onCancel,
  children,
}: ItemFormDialogProps) {
  const { t } = useTranslation();
  const { idPrefix, title, placeholder } = item ? texts.edit : texts.create;
  // The service may report an error for a field that can't show it.
  const unplaced = Object.entries(form.errors).find(([field]) => !FIELDS_WITH_MESSAGE.includes(field))?.[1];
  return (
    <PersonalFormDialog
      {...form.dialog}
      error={form.dialog.error ?? unplaced}
      compose
      wide
      open={open}
      title={t(title)}
      submitLabel={item ? t("Save changes") : t(texts.create.submit)}
      composeTitle={form.values.title}
      bodyClassName="item-form"
      onClose={() => form.dialog.isSaving || onCancel()}
    >
      <PersonalComposeTitle
        id={`${idPrefix}-title`}
        placeholder={t(placeholder)}
        value={form.values.title}
        error={form.errors.title}
        readOnly={form.dialog.isSaving}
        onChange={(text) => form.set({ title: text })}
      />
      <PersonalComposeDescription
        id={`${idPrefix}-description`}
        rows={2}
        value={form.values.description}
        readOnly={form.dialog.isSaving}
        onChange={(description) => form.set({ description })}
      />
      {children}
      <LibrarySharingField scope={scope} item={item} subject={t(texts.noun)} form={form} />
    </PersonalFormDialog>
  );
}
