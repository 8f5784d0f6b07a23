export { BaseButton } from './BaseButton';
export { Button } from './Button';
export { FilterButton } from './FilterButton';
export { FlightRecordsButton } from './FlightRecordsButton';
export { FooterButtons } from './FooterButtons';
export { IconButton } from './IconButton';
export { ItemButton, ItemButtonWithIcon } from './ItemButton';
