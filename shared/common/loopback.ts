const LOOPBACK_HOSTS = ["localhost", "127.0.0.1", "[::1]"];

/** Whether an address belongs to this device. */
export const isLoopbackUrl = (url: string): boolean => LOOPBACK_HOSTS.includes(URL.parse(url)?.hostname ?? "");
