import { cutText } from "@shared/common/cut-text";
import { TITLE_MAX_LENGTH } from "@shared/common/limits";

const COPY_SUFFIX = " (copy)";

export const duplicateTitle = (title: string, maxLength = TITLE_MAX_LENGTH): string =>
  cutText(title, maxLength - COPY_SUFFIX.length) + COPY_SUFFIX;
