import type { RequestGroup, Requests } from "./requests";

/**
 * The names alone, so that the bridge starts without loading a single schema.
 * A name that is missing here, or is no request, does not compile.
 */
export const REQUEST_NAMES: { readonly [Group in RequestGroup]: Readonly<Record<keyof Requests[Group], true>> } = {
  app: { getVersion: true, getVersionLabel: true },
  window: { minimize: true, toggleMaximize: true, close: true, isMaximized: true },
  auth: {
    register: true,
    login: true,
    logout: true,
    refresh: true,
    me: true,
    getSession: true,
    hasRefreshToken: true,
  },
  tasks: {
    list: true,
    get: true,
    create: true,
    update: true,
    delete: true,
    addComment: true,
    deleteComment: true,
    listDependencies: true,
    createDependency: true,
    deleteDependency: true,
    batchUpdateDates: true,
    listByTeam: true,
    createForTeam: true,
    updateForTeam: true,
    deleteForTeam: true,
    addCommentForTeam: true,
    deleteCommentForTeam: true,
    listCategories: true,
    createCategory: true,
    updateCategory: true,
    deleteCategory: true,
  },
};
