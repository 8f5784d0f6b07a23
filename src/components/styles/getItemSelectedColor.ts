/** The colour of text and icons on the fill of a chosen item. */
export { getTextColorOnFill as getItemSelectedColor } from '@/core/textColour';
