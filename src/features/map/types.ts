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
  /** Read where `radiusMetres` is missing. */
  radius?: number;
  [name: string]: unknown;
};

/** One drawn element of a location, as the server stores it. */
export type LocationFeature = {
  name: string;
  type: LocationFeatureType;
  geometry: Geometry;
  properties?: LocationFeatureProperties;
};

/** The same element as the device draws and edits it: kind and label stand among the properties. */
export type MapFeature<G extends Geometry = Geometry> = Feature<G, MapFeatureProperties | null>;

export type MapFeatureProperties = LocationFeatureProperties & {
  id?: number | string;
  name?: string;
  type?: LocationFeatureType;
  centerPosition?: LngLat;
  category?: string;
};

/** Of a label on a map, such as `{ textField: 'Flight Area' }`. */
export type SymbolStyle = Record<string, unknown>;

/** Perimeter and centre. The radius stands in the feature's properties. */
export type CircleGeometry = Omit<GeometryCollection, 'geometries'> & { geometries: [Polygon, Point] };

export const DEFAULT_FLIGHT_AREA_RADIUS_METRES = 50;
export const FLIGHT_AREA_FEATURE_NAME = 'Flight Area';
export const DEFAULT_MAP_ZOOM_LEVEL = 16;

/** @public The known kinds; ask `isFlightAreaFeature`, which takes newer ones too. */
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
  /** `paint` and `layout` in one, with the camel-case names of the map view. */
  layerStyle: Record<string, unknown>;
};

export type StandaloneLayer = StyleLayer & { selected: boolean };

export type RawMapLayerGroup = { name: string; identifier: string; default?: boolean; layers: RawStyleLayer[] };

export type MapLayerGroup = Omit<RawMapLayerGroup, 'default' | 'layers'> & {
  groupName: string;
  /** Absent: partly selected. */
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

/** Where the planning map looks until it is told where to. */
export const FAIL_SAFE_COORDINATES: LngLat = [149.13, -35.28];

const startTime = new Date().toISOString();

export type MapStyleState = {
  mapLayerControlPanelVisible: boolean;
  mapViewStyle: StyleURL;
  /** A time; map elements that carry it in their key are created again when it changes. */
  mapRenderKey: string;
  orgId: number | null;
  jurisdictions?: MapStyleJurisdiction[];
  mapDataLayers?: MapDataLayer[];
  spriteList?: Sprite[];
  lastError?: MapStyleError | null;
  isMapRenderKeyUpdatedFromView: boolean;
  /** Null: the notice layers choose for themselves. */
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

/** A map asks for the notices of what it shows again once its centre has moved further. */
export const BUFFER_THRESHOLD_METERS = 100;
/** From the camera's rest to the reading of the visible bounds. */
export const DEBOUNCE_MS = 500;

export type MapEditMode = 'viewOnly' | 'unselected' | 'radius';

export type MapboxState = {
  cameraCenterCoordinate: LngLat;
  /** A time, renewed with every centre, so that the same centre reaches the map again. */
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
