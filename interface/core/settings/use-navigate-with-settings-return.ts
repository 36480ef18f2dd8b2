import { useLocation, useNavigate } from "react-router";

/** Returns a function that opens the settings. Their back button then leads back to the current page. */
export function useNavigateWithSettingsReturn(): (path: string) => void {
  const navigate = useNavigate();
  const { pathname, search } = useLocation();
  return (path) => void navigate(path, { state: { from: pathname + search } });
}
