import { teamDetailHref } from "@shared/links/routes";
import { type NavigateOptions, useNavigate } from "react-router";

const shownPage = () => window.location.hash.split("?")[0];

/** Call it when the user joins. What it returns opens the team, unless they have gone to another page in the meantime. */
export function useOpenJoined(options?: NavigateOptions) {
  const navigate = useNavigate();
  return () => {
    const begunOn = shownPage();
    return (teamId: string) => {
      if (shownPage() === begunOn) {
        void navigate(teamDetailHref(teamId), options);
      }
    };
  };
}
