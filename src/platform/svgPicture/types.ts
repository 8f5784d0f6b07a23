/** A drawing that came from outside. One that cannot be read leaves its square empty. */
export type SvgPictureProps = {
  /** The text of an SVG file. */
  svg: string;
  /** Side of the square into which it is fitted. */
  size: number;
  label: string;
};
