import { AuthError } from "@shared/errors/auth-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { type ProductivityScope, scopeTeamId } from "../../core/teams/productivity-scope";
import { sendInTurn } from "../../data/pending-writes";
import type { Resource } from "../../data/resource";
import { reorderOrderedIds } from "../../kit/reorder/order";
import { getItemId, type LibraryItem, sortEntitiesByPosition, withItemChanged } from "./items";

/** Habits, routines and goals don't belong to a life context. */
export const LIBRARY_KEYS = {
  keyOf: (scope: ProductivityScope) => scopeTeamId(scope) ?? "own",
  teamOf: scopeTeamId,
};

export interface LibraryKind<Value, Item, Create, Patch> {
  resource: Resource<ProductivityScope, Value>;
  requests: (scope: ProductivityScope) => {
    create: (payload: Create) => Promise<Item>;
    update: (id: string, patch: Patch | { position: number }) => Promise<Item>;
    delete: (id: string) => Promise<unknown>;
    /** For kinds whose resource only contains some of the items. */
    listAll?: () => Promise<readonly Item[]>;
  };
  itemsOf: (value: Value) => readonly Item[];
  withItems: (value: Value, items: readonly Item[]) => Value;
  isArchived: (item: Item) => boolean;
}

/** The writes that all kinds have. Each rejects on errors and only undoes its own change. */
export function libraryWrites<Value, Item extends LibraryItem, Create, Patch extends object>(
  { resource, requests, itemsOf, withItems, isArchived }: LibraryKind<Value, Item, Create, Patch>,
  scope: ProductivityScope,
) {
  const changing = (change: (items: readonly Item[]) => readonly Item[]) => (value: Value) =>
    withItems(value, change(itemsOf(value)));
  const without = (id: string) => changing((items) => items.filter((item) => item.id !== id));
  const replacing = (stored: Item) =>
    isArchived(stored) ? without(stored.id) : changing((items) => withItemChanged(items, stored.id, () => stored));

  const confirmedItems = async () => itemsOf(resource.peek(scope) ?? (await resource.load(scope)));

  async function confirmedItem(id: string): Promise<Item> {
    const isAsked = (item: Item) => item.id === id;
    const item = (await confirmedItems()).find(isAsked) ?? (await requests(scope).listAll?.())?.find(isAsked);
    if (!item) {
      throw new AuthError(getUserErrorMessage("NOT_FOUND"), "NOT_FOUND");
    }
    return item;
  }

  const write = (id: string, patch: Patch | ((stored: Item) => Patch), show?: (value: Value) => Value) =>
    resource.write({
      turn: id,
      only: scope,
      show,
      send: async () =>
        requests(scope).update(id, typeof patch === "function" ? patch(await confirmedItem(id)) : patch),
      commit: (value, stored) => replacing(stored)(value),
    });

  return {
    create: (payload: Create): Promise<Item> =>
      resource.write({
        only: scope,
        send: () => requests(scope).create(payload),
        commit: (value, created) =>
          itemsOf(value).some(({ id }) => id === created.id) ? value : withItems(value, [created, ...itemsOf(value)]),
      }),

    /** Appears when it is answered. Pass a function to create the patch from the result of earlier writes. */
    update: (id: string, patch: Patch | ((stored: Item) => Patch)): Promise<Item> => write(id, patch),

    /** Like `update`, but appears at once. Applying the patch twice must have no further effect. */
    change: (id: string, patchOf: (item: Item) => Patch & Partial<Item>): Promise<Item> =>
      write(
        id,
        patchOf,
        changing((items) => withItemChanged(items, id, (item) => ({ ...item, ...patchOf(item) }))),
      ),

    async delete(id: string): Promise<void> {
      const send = () => requests(scope).delete(id);
      await resource.write({ turn: id, only: scope, show: without(id), send, commit: without(id) });
    },

    /** The indices refer to `shown`, sorted by position. */
    async reorder(shown: readonly Item[], fromIndex: number, toIndex: number): Promise<void> {
      const before = sortEntitiesByPosition(shown).map(getItemId);
      const after = reorderOrderedIds(before, fromIndex, toIndex);
      if (after === before) {
        return;
      }
      const positions = new Map(after.map((id, index) => [id, index]));
      const placed = (item: Item) => {
        const position = positions.get(item.id) ?? item.position;
        return position === item.position ? item : { ...item, position };
      };
      const inNewOrder = changing((items) => items.map(placed));
      await resource.write({
        turn: `order:${LIBRARY_KEYS.keyOf(scope)}`,
        only: scope,
        show: inNewOrder,
        async send() {
          const moved = (await confirmedItems()).filter((item) => placed(item) !== item).map(placed);
          await sendInTurn(sortEntitiesByPosition(moved), ({ id, position }) =>
            requests(scope).update(id, { position }),
          );
        },
        commit: inNewOrder,
      });
    },
  };
}
