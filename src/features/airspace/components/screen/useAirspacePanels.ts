import { useEffect, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { toggleAirspaceInfoButton } from '../../actions';
import { getAirspaceCheckResult, getAirspaceInfoButton } from '../../selectors';

/** The panels that are open over the airspace map. */
export const useAirspacePanels = () => {
  const dispatch = useDispatch();
  const isCardWanted = useSelector(getAirspaceInfoButton);
  const hasResult = useSelector(getAirspaceCheckResult) !== undefined;
  const [isDrawerOpen, setDrawerOpen] = useState(false);
  const [areStylesOpen, setStylesOpen] = useState(false);
  const [areLayersOpen, setLayersOpen] = useState(false);

  useEffect(() => {
    const close = () => void dispatch(toggleAirspaceInfoButton(false));
    close();
    return close;
  }, [dispatch]);
  // A failed check closes the card, which must not open again by itself with the next result.
  useEffect(() => {
    if (!hasResult) dispatch(toggleAirspaceInfoButton(false));
  }, [dispatch, hasResult]);

  return {
    isCardOpen: isCardWanted && hasResult,
    setCardOpen: (isOpen: boolean) => void dispatch(toggleAirspaceInfoButton(isOpen)),
    isDrawerOpen,
    setDrawerOpen,
    areStylesOpen,
    setStylesOpen,
    areLayersOpen,
    setLayersOpen,
  };
};

export type AirspacePanels = ReturnType<typeof useAirspacePanels>;
