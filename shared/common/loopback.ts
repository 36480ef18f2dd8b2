const LOOPBACK_HOSTS = ["localhost", "127.0.0.1", "[::1]"];

/** Whether an address names this very machine. */
export const isLoopbackUrl = (url: string): boolean => LOOPBACK_HOSTS.includes(URL.parse(url)?.hostname ?? "");
