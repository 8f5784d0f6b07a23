import { Path, Rect } from 'react-native-svg';
import { Drawing, type PictureProps } from '../../picture';

/** One small place in three looks. */
type Look = { land: string; park: string; field: string; water: string; edge: string; road: string };

const Preview = ({ look, ...props }: PictureProps & { look: Look }) => (
  <Drawing size={[40, 40]} covers {...props}>
    <Rect width={40} height={40} fill={look.land} />
    <Path d="M0 0h17v15L0 19z" fill={look.park} />
    <Path d="M22 25l18-4v19H25z" fill={look.field} />
    <Path d="M40 0v10c-8 2-9-3-15-2-5 1-4-5-2-8z" fill={look.water} />
    <Path d="M0 22 40 13M19 0l5 40M0 34l23-4" stroke={look.edge} strokeWidth={5} />
    <Path d="M0 22 40 13M19 0l5 40M0 34l23-4" stroke={look.road} strokeWidth={3} />
  </Drawing>
);

const street = {
  land: '#F1EBDD',
  park: '#B5DDA0',
  field: '#E5D9BE',
  water: '#8DC6EE',
  edge: '#D9A441',
  road: '#FFE08A',
};
const satellite = {
  land: '#41523A',
  park: '#24402A',
  field: '#7A7146',
  water: '#16364F',
  edge: '#2C3527',
  road: '#A9A595',
};
const light = {
  land: '#ECECEC',
  park: '#DDE3DD',
  field: '#E2E2E2',
  water: '#C9D3D8',
  edge: '#CFCFCF',
  road: '#FFFFFF',
};

export const MapView = (props: PictureProps) => <Preview look={street} {...props} />;
export const SatelliteView = (props: PictureProps) => <Preview look={satellite} {...props} />;
export const LightView = (props: PictureProps) => <Preview look={light} {...props} />;
