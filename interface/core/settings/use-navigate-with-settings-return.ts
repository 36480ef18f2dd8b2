import { useLocation } from "react-router";
import { useOpenPage } from "../../base/open-page";

/** Returns a function that opens the settings. Their back button then leads back to the current page. */
export function useNavigateWithSettingsReturn(): (path: string) => void {
  const openPage = useOpenPage();
  const { pathname, search } = useLocation();
  return (path) => openPage(path, { state: { from: pathname + search } });
}
