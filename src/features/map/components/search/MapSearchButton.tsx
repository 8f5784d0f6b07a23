import { useState } from 'react';
import { useDispatch } from 'react-redux';
import { updateBackendExistingLocation } from '@/features/planMission/actions/draft';
import { changeMapEditMode, updateMapCameraCenterCoordinate } from '../../actions';
import { findPrimaryLocationCenter } from '../../rules/centres';
import { isFlightAreaFeature } from '../../rules/locationFeatures';
import { isAerowyndLocation } from '../../rules/locationSearch';
import { locationFeaturesToFeatures } from '../../rules/mapFeatures';
import type { LocationSearchResult } from '../../types';
import { MapButton, MapButtonIcon } from '../controls/MapButton';
import { LocationSearchInput } from './LocationSearchInput';

/** Moves the map to the place that is found. A saved location becomes the plan's at once, any other place by "Save". */
export const MapSearchButton = ({ disabled }: { disabled?: boolean }) => {
  const dispatch = useDispatch();
  const [isSearchModalVisible, setSearchModalVisible] = useState(false);

  const apply = (result: LocationSearchResult) => {
    if (!isAerowyndLocation(result)) {
      dispatch(updateMapCameraCenterCoordinate(result.center));
      // Without an edit the plan would stay at the place before, and its verdict would stand over the one that is found.
      dispatch(changeMapEditMode('radius'));
      return;
    }
    const features = locationFeaturesToFeatures(result.features);
    const centre = findPrimaryLocationCenter(features);
    if (centre) dispatch(updateMapCameraCenterCoordinate(centre));
    dispatch(
      updateBackendExistingLocation(
        result.placeName,
        centre && { longitude: centre[0], latitude: centre[1] },
        features.find(isFlightAreaFeature) ?? null,
        result.id,
        result.features,
        features,
      ),
    );
  };
  return (
    <>
      <MapButton label="Search" disabled={disabled} isDimmed={false} onPress={() => setSearchModalVisible(true)}>
        <MapButtonIcon name="search" type="Feather" />
      </MapButton>
      <LocationSearchInput
        includeAerowyndLocations
        isVisible={isSearchModalVisible}
        onToggleLocationInput={setSearchModalVisible}
        onLocationSelected={apply}
      />
    </>
  );
};
