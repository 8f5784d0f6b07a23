/**
 * Turns a drawing into the address of an image, in which it can run no script and load nothing. The address of a blob
 * would have the app's origin if someone opened it in a tab of its own. The result holds no `"`, `<` or `&`.
 */
export const toImageAddress = (svg: string) => `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`;
