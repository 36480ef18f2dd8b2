import { upsertById } from "@shared/common/upsert";
import { renderHook } from "@testing-library/react";
import { StrictMode } from "react";
import { vi } from "vitest";
import { windowEvent } from "../data/data-events";
import { createResource, useResource } from "../data/resource";
import { settle } from "./slow-network";

export interface Row {
  id: string;
  count: number;
}
export type Rows = readonly Row[];
interface Changed {
  team?: string;
  syncFromCache?: boolean;
}

export const spell = (rows: Rows | undefined) => rows?.map(({ id, count }) => id + count).join(" ");
export const later = (ms: number) => settle(() => vi.advanceTimersByTime(ms));
export const ignore = () => {};

/** Creates a resource whose service has the same rows for every team. `list` and `update` are its mocks. */
export function serveRows({ restMs, counts = [0, 0] }: { restMs?: number; counts?: number[] } = {}) {
  const service: { rows: Rows } = { rows: counts.map((count, index) => ({ id: "abc".charAt(index), count })) };
  const list = vi.fn(async (_team: string, _held: Rows | undefined) => service.rows);
  const update = vi.fn(async (row: Row) => {
    service.rows = upsertById(service.rows, row);
    return row;
  });
  const [dispatch, changedBy] = windowEvent<Changed>(`changed-${crypto.randomUUID()}`);
  const rows = createResource({
    keyOf: (team: string) => team,
    teamOf: (team) => team,
    initial: [],
    read: (team, held: Rows | undefined) => list(team, held),
    changedBy,
    concerns: (change, team) => change.team === team,
    ...(restMs !== undefined && { restMs }),
  });
  const write = (id: string, count: number, only?: string) =>
    rows.write({
      turn: id,
      ...(only && { only }),
      show: (held) => upsertById(held, { id, count }),
      send: () => update({ id, count }),
      commit: upsertById,
    });
  function show(team: string | null = "red", options: Parameters<typeof useResource>[2] = {}) {
    const drawn: (string | undefined)[] = [];
    const hook = renderHook(
      (key) => {
        const state = useResource(rows, key, options);
        drawn.push(spell(state.data));
        return state;
      },
      { initialProps: team, wrapper: StrictMode },
    );
    return { ...hook, drawn, state: () => hook.result.current, text: () => spell(hook.result.current.data) };
  }
  return {
    service,
    list,
    update,
    rows,
    write,
    show,
    set: (id: string, count: number, only?: string) => settle(() => write(id, count, only).catch(ignore)),
    tell: (change?: Changed) => settle(() => dispatch(change)),
    changeElsewhere(id: string, count: number) {
      service.rows = upsertById(service.rows, { id, count });
    },
    async shown(...args: Parameters<typeof show>) {
      const reader = show(...args);
      await settle();
      return reader;
    },
  };
}
