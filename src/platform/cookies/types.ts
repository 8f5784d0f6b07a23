export type Cookies = { clearAll(): Promise<void> };
