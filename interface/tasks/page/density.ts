import { useSyncExternalStore } from "react";
import { createBus } from "../../base/bus";
import { readStoredText, writeStoredText } from "../../base/stored-text";

const DENSITY_KEY = "tarnivex.tasks.viewDensity";

type TasksViewDensity = "compact" | "comfortable";

const { subscribe: subscribeTasksViewDensity, notify } = createBus();

const readTasksViewDensity = (): TasksViewDensity =>
  readStoredText(DENSITY_KEY) === "compact" ? "compact" : "comfortable";

function writeTasksViewDensity(density: TasksViewDensity): void {
  writeStoredText(DENSITY_KEY, density);
  notify();
}

/** The same for all views. Stored on this device. */
export function useTasksViewDensity() {
  const density = useSyncExternalStore(subscribeTasksViewDensity, readTasksViewDensity);
  return {
    density,
    densityClass: density === "compact" ? "tasks-view--density-compact" : "",
    setTasksViewDensity: writeTasksViewDensity,
  };
}
