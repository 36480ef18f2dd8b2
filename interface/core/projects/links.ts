export const PROJECT_TEMPLATES_HREF = "/home/templates?kind=project";

export const projectDeepLink = (path: string): string => `tarnivex://app${path}`;
