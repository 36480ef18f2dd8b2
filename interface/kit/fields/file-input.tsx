import type { ComponentProps } from "react";

interface FileInputProps extends Pick<ComponentProps<"input">, "ref" | "accept" | "multiple" | "disabled"> {
  /** Called with at least one file. */
  onFiles: (files: File[]) => void;
}

/** A hidden input for choosing files. Call `click()` on its ref to open the system's dialog. */
export const FileInput = ({ onFiles, ...input }: FileInputProps) => (
  <input
    {...input}
    type="file"
    hidden
    onChange={({ target }) => {
      const files = [...(target.files ?? [])];
      // Reset the input, so that the same file can be chosen again.
      target.value = "";
      if (files.length > 0) {
        onFiles(files);
      }
    }}
  />
);
