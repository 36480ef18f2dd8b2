import { useEffect } from "react";
import { useNavigate } from "react-router";

/** The buttons of mouse and keyboard that step through the pages. */
export function HistoryCommands() {
  const navigate = useNavigate();
  useEffect(() => window.app?.onHistoryCommand((command) => void navigate(command === "back" ? -1 : 1)), [navigate]);
  return null;
}
