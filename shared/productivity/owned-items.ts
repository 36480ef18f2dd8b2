import { z } from "zod";
import { dateTime, id, position, text } from "../common/fields";
import { DESCRIPTION_MAX_LENGTH, TITLE_MAX_LENGTH } from "../common/limits";
import { sharingFields } from "../common/sharing";

/** What every record that a person or a team keeps carries. */
export const ownedItem = {
  id,
  userId: id,
  /** Null or absent: a personal item. */
  teamId: id.nullable().default(null),
  ...sharingFields,
  createdAt: dateTime,
  updatedAt: dateTime,
};

/** Habits, goals and routines stand in a list that their owner orders and archives from. */
export const listedItem = {
  ...ownedItem,
  title: z.string(),
  description: z.string().nullable(),
  archivedAt: dateTime.nullable(),
  position,
};

export const itemText = { title: text(1, TITLE_MAX_LENGTH), description: text(0, DESCRIPTION_MAX_LENGTH).nullable() };
