import { z } from "zod";
import { dateTime, id, position, text } from "../common/fields";
import { DESCRIPTION_MAX_LENGTH, TITLE_MAX_LENGTH } from "../common/limits";
import { sharingFields } from "../common/sharing";

/** Fields of all records that belong to a user or a team. */
export const ownedItem = {
  id,
  userId: id,
  /** Null for personal items. */
  teamId: id.nullable().default(null),
  ...sharingFields,
  createdAt: dateTime,
  updatedAt: dateTime,
};

/** Fields of habits, goals and routines, which can be sorted and archived. */
export const listedItem = {
  ...ownedItem,
  title: z.string(),
  description: z.string().nullable(),
  archivedAt: dateTime.nullable(),
  position,
};

export const itemText = { title: text(1, TITLE_MAX_LENGTH), description: text(0, DESCRIPTION_MAX_LENGTH).nullable() };
