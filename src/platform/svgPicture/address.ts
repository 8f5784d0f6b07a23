/**
 * As an image, a drawing runs no script and loads nothing. Its address is no blob's, which would have the app's origin
 * when it is opened in a tab of its own. It holds no `"`, `<` or `&`.
 */
export const toImageAddress = (svg: string) => `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`;
