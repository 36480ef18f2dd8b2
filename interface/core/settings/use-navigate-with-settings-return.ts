import { useLocation, useNavigate } from "react-router";

/** Opens the settings so that their back button leads here again. */
export function useNavigateWithSettingsReturn(): (path: string) => void {
  const navigate = useNavigate();
  const { pathname, search } = useLocation();
  return (path) => void navigate(path, { state: { from: pathname + search } });
}
