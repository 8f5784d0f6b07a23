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

/**
 * Moves the map to the place that the user chooses. A saved location is stored in the plan at once, any other place
 * only with "Save".
 */
export const MapSearchButton = ({ disabled }: { disabled?: boolean }) => {
  const dispatch = useDispatch();
  const [isSearchModalVisible, setSearchModalVisible] = useState(false);

  const apply = (result: LocationSearchResult) => {
    if (!isAerowyndLocation(result)) {
      dispatch(updateMapCameraCenterCoordinate(result.center));
      // Start an edit there. Otherwise the plan would stay at its old place, and the map would show the old place's
      // check result.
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
