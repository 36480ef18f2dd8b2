import { useEffect, useEffectEvent, useState } from "react";
import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { useTasks } from "../store/context";

/** Binds the store's project filter to "project" in the address. Whichever of the two changes, the other follows. */
export function useProjectFilterInUrl(): void {
  const { filterProjectId, setFilterProjectId } = useTasks();
  const [params] = useSearchParams();
  const write = useAddressWriter();
  const asked = params.get("project") || null;
  const [taken, setTaken] = useState<string | null>();

  const apply = useEffectEvent(() => {
    // Who comes back to the page without naming a project finds the filter they left.
    if (asked !== null || taken !== undefined) {
      setFilterProjectId(asked);
    }
  });
  useEffect(() => {
    apply();
    setTaken(asked);
  }, [asked]);

  const differs = taken === asked && filterProjectId !== asked;
  useEffect(() => {
    if (differs) {
      write((address) => withParams(address.params, { project: filterProjectId }));
    }
  }, [differs, filterProjectId, write]);
}
