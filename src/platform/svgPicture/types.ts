/** A drawing from outside the app. If it cannot be read, its square stays empty. */
export type SvgPictureProps = {
  /** The text of an SVG file. */
  svg: string;
  /** Side of the square into which it is fitted. */
  size: number;
  label: string;
};
