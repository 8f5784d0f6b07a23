import type { Feature, Geometry, GeometryCollection, Point, Polygon } from 'geojson';

/** Longitude, latitude in degrees. */
export type LngLat = [number, number];

export type Coordinate = { longitude: number; latitude: number };

// ---- Locations

export enum LocationFeatureType {
  FLIGHT_AREA = 'FLIGHT_AREA',
  TAKEOFF = 'TAKEOFF',
  LANDING = 'LANDING',
  TAKEOFF_LANDING = 'TAKEOFF_LANDING',
  RP = 'RP',
  OBSERVER = 'OBSERVER',
  DANGER = 'DANGER',
  NO_FLY = 'NO_FLY',
  AREA_OF_INTEREST = 'AREA_OF_INTEREST',
  POINT_OF_INTEREST = 'POINT_OF_INTEREST',
  FLIGHT_PATH_LINE = 'FLIGHT_PATH_LINE',
  GENERAL_LINE = 'GENERAL_LINE',
  OFFSET_FLIGHT_AREA = 'OFFSET_FLIGHT_AREA',
  OFFSET_DANGER_AREA = 'OFFSET_DANGER_AREA',
  OFFSET_NO_FLY_AREA = 'OFFSET_NO_FLY_AREA',
  CIRCLE_FLIGHT_AREA = 'CIRCLE_FLIGHT_AREA',
  CIRCLE_DANGER_AREA = 'CIRCLE_DANGER_AREA',
  CIRCLE_NO_FLY_AREA = 'CIRCLE_NO_FLY_AREA',
  CIRCLE_AREA_OF_INTEREST = 'CIRCLE_AREA_OF_INTEREST',
}

export type LocationFeatureProperties = {
  radiusMetres?: number;
  /** The radius in metres, read only where `radiusMetres` is missing. */
  radius?: number;
  [name: string]: unknown;
};

/** An element drawn on a location's map, such as an area or a marker, as the server stores it. */
export type LocationFeature = {
  name: string;
  type: LocationFeatureType;
  geometry: Geometry;
  properties?: LocationFeatureProperties;
};

/** A `LocationFeature` as the device draws and edits it, with its kind and its name among the properties. */
export type MapFeature<G extends Geometry = Geometry> = Feature<G, MapFeatureProperties | null>;

export type MapFeatureProperties = LocationFeatureProperties & {
  id?: number | string;
  name?: string;
  type?: LocationFeatureType;
  centerPosition?: LngLat;
  category?: string;
};

/** The style of a label on a map, such as `{ textField: 'Flight Area' }`. */
export type SymbolStyle = Record<string, unknown>;

/** A circle's perimeter and its centre. Its radius is among the feature's properties. */
export type CircleGeometry = Omit<GeometryCollection, 'geometries'> & { geometries: [Polygon, Point] };

export const DEFAULT_FLIGHT_AREA_RADIUS_METRES = 50;
export const FLIGHT_AREA_FEATURE_NAME = 'Flight Area';
export const DEFAULT_MAP_ZOOM_LEVEL = 16;

/**
 * @public The kinds of flight area that this version knows. Use `isFlightAreaFeature`, which also accepts newer ones.
 */
export const FLIGHT_AREA_TYPES = [
  LocationFeatureType.FLIGHT_AREA,
  LocationFeatureType.OFFSET_FLIGHT_AREA,
  LocationFeatureType.CIRCLE_FLIGHT_AREA,
] as const;

export const CIRCLE_AREA_TYPES = [
  LocationFeatureType.CIRCLE_FLIGHT_AREA,
  LocationFeatureType.CIRCLE_DANGER_AREA,
  LocationFeatureType.CIRCLE_NO_FLY_AREA,
  LocationFeatureType.CIRCLE_AREA_OF_INTEREST,
] as const;

// ---- Search

/** A place of the map service, or a typed coordinate pair in the same shape. */
export type MapServicePlace = {
  type: 'Feature';
  id: string;
  text: string;
  place_name: string;
  place_type: string[];
  center: LngLat;
  geometry: Point;
  properties: Record<string, unknown>;
  bbox?: number[] | null;
  relevance?: number | null;
  address?: string | null;
  context?: unknown[] | null;
};

export type MapServicePlaces = { features: MapServicePlace[] };

export type LocationSearchResult =
  | { type: 'mapbox_location'; id: string; placeName: string; center: LngLat }
  | {
      type: 'aerowynd_location';
      id: number;
      placeName: string;
      derivedFromId: number | null;
      features: LocationFeature[];
    };

// ---- Map style

export enum LayerType {
  BACKGROUND_LAYER = 'background',
  CIRCLE_LAYER = 'circle',
  FILL_EXTRUSION_LAYER = 'fillExtrusion',
  FILL_LAYER = 'fill',
  LINE_LAYER = 'line',
  RASTER_LAYER = 'raster',
  SYMBOL_LAYER = 'symbol',
  HEATMAP_LAYER = 'heatmap',
}

export enum NoticeLayerMode {
  SERVER = 'SERVER',
  LEGACY_FILLED = 'LEGACY_FILLED',
  SIMPLE_BORDER = 'SIMPLE_BORDER',
}

export enum NoticeLayerStatus {
  READY = 'READY',
  DEGRADED = 'DEGRADED',
  EMPTY = 'EMPTY',
}

export enum StyleURL {
  Street = 'mapbox://styles/mapbox/streets-v11',
  SatelliteStreet = 'mapbox://styles/mapbox/satellite-streets-v11',
  Light = 'mapbox://styles/mapbox/light-v10',
}

export type MapSource = {
  id: string;
  type: string;
  url?: string;
  tiles?: string[];
  minzoom?: number;
  maxzoom?: number;
  maxZoomLevel?: number;
};

export type RawStyleLayer = {
  id: string;
  name: string;
  type: string;
  source: string;
  'source-layer'?: string;
  filter?: unknown[];
  minzoom?: number;
  maxzoom?: number;
  paint?: Record<string, unknown>;
  layout?: Record<string, unknown>;
  metadata?: { 'aerowynd:default'?: unknown; 'aerowynd:template'?: string; [key: string]: unknown };
};

export type StyleLayer = RawStyleLayer & {
  /** `paint` and `layout` merged into one, with the camel-case names that the map view expects. */
  layerStyle: Record<string, unknown>;
};

export type StandaloneLayer = StyleLayer & { selected: boolean };

export type RawMapLayerGroup = { name: string; identifier: string; default?: boolean; layers: RawStyleLayer[] };

export type MapLayerGroup = Omit<RawMapLayerGroup, 'default' | 'layers'> & {
  groupName: string;
  /** Absent if the server names no default. The group is then shown as partly selected. */
  selected?: boolean;
  layers: StyleLayer[];
};

export type RawMapDataLayer = {
  name: string;
  airspaceJurisdictionIds: number[];
  selected?: boolean;
  sources: MapSource[];
  layers: { groups?: RawMapLayerGroup[]; ungrouped?: RawStyleLayer[] };
};

export type MapDataLayer = Omit<RawMapDataLayer, 'layers'> & {
  layerGroups: MapLayerGroup[];
  standaloneLayers: StandaloneLayer[];
};

export type MapStyleJurisdiction = { id: number; boundary: Polygon };

/** An image that style layers name by `id`; `url` is a path on the platform server. */
export type Sprite = { id: string; url: string };

export type RawMapStyle = {
  dataLayers?: RawMapDataLayer[];
  jurisdictions: MapStyleJurisdiction[];
  spriteList?: Sprite[];
};

export type MapStyleError = { message: string; timestamp: string };

/** The centre of the planning map until another one is set. */
export const FAIL_SAFE_COORDINATES: LngLat = [149.13, -35.28];

const startTime = new Date().toISOString();

export type MapStyleState = {
  mapLayerControlPanelVisible: boolean;
  mapViewStyle: StyleURL;
  /** A time that is part of the keys of map elements. When it changes, they are created again. */
  mapRenderKey: string;
  orgId: number | null;
  jurisdictions?: MapStyleJurisdiction[];
  mapDataLayers?: MapDataLayer[];
  spriteList?: Sprite[];
  lastError?: MapStyleError | null;
  isMapRenderKeyUpdatedFromView: boolean;
  /** Null while the notice layers choose their mode themselves. */
  noticeLayerForcedMode: NoticeLayerMode | null;
};

export const initialMapStyleState: MapStyleState = {
  mapLayerControlPanelVisible: false,
  mapViewStyle: StyleURL.Light,
  mapRenderKey: startTime,
  orgId: null,
  isMapRenderKeyUpdatedFromView: false,
  noticeLayerForcedMode: null,
};

// ---- Planning map

/** A map fetches the notices of the visible area again once its centre has moved by more than this distance. */
export const BUFFER_THRESHOLD_METERS = 100;
/** The delay between the end of a camera movement and the search for notices in the visible area. */
export const DEBOUNCE_MS = 500;

export type MapEditMode = 'viewOnly' | 'unselected' | 'radius';

export type MapboxState = {
  cameraCenterCoordinate: LngLat;
  /**
   * A time, renewed whenever a centre is set, so that the map moves there even if the centre is the same as before.
   */
  cameraRenderKey: string;
  mapEditMode: MapEditMode;
  /** A time, renewed when a saved location is chosen for the draft. */
  backendLocationUpdateKey: string;
};

export const initialMapboxState: MapboxState = {
  cameraCenterCoordinate: FAIL_SAFE_COORDINATES,
  cameraRenderKey: startTime,
  mapEditMode: 'viewOnly',
  backendLocationUpdateKey: startTime,
};
