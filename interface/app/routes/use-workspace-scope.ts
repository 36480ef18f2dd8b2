import { useMemo } from "react";
import { useLocation } from "react-router";
import { resolveWorkspaceScope, type WorkspaceScope } from "./scope";

export function useWorkspaceScope(): WorkspaceScope {
  const { pathname, search } = useLocation();
  return useMemo(() => resolveWorkspaceScope(pathname, search), [pathname, search]);
}
