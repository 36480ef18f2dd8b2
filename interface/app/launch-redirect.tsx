import { Navigate } from "react-router";
import { resolveAppLaunchPath } from "./launch-path";

export const AppLaunchRedirect = () => <Navigate to={resolveAppLaunchPath()} replace />;
