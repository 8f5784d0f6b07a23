export type Keyboard = {
  dismiss(): void;
  watch(listener: (isShown: boolean) => void): () => void;
};
