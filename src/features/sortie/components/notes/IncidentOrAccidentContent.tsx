import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/buttons';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { CountryCode } from '@/features/airspace/types';
import { alerts } from '@/platform/alerts';
import { browser } from '@/platform/browser';
import { EMERGENCY_PHONE_NUMBERS, LocalEmergencyContacts } from '../../rules/flightNotes';
import { FlightIssueStatus } from '../../types';
import { Panel, type PanelProps, YesOrNo } from './Panel';
import { FlightNotesItemStyles as styles } from './styles';

const NUMBER = EMERGENCY_PHONE_NUMBERS[CountryCode.AUS];

/** Calls the emergency number. iOS and Android ask before they dial. A tablet may not be able to make calls. */
const callEmergency = () =>
  browser.open(`tel:${NUMBER}`).catch(() => alerts.show('This device cannot call', `Call ${NUMBER} from a phone.`));

export const IncidentOrAccidentContent = ({ isCollapsed, onPress }: PanelProps) => {
  const [isEmergency, setEmergency] = useState<boolean>();
  return (
    <Panel
      isCollapsed={isCollapsed}
      onDone={() => onPress({ flightIssueStatus: FlightIssueStatus.INCIDENTS_OR_ACCIDENTS })}
    >
      <Text style={styles.fontSmall}>
        If something more serious than has happened, including a "near miss", please start the incident reporting
        process in the post flight option.
      </Text>
      <YesOrNo question="Emergency Service Needed?" answer={isEmergency} onAnswer={setEmergency} />
      {isEmergency && (
        <>
          <Button title={`Call ${NUMBER}?`} color={appColors.buttonDisabledColor} onPress={callEmergency} />
          {LocalEmergencyContacts.map(({ name, number }) => (
            <View key={name} style={styles.choices}>
              <Text style={[own.contact, own.name]}>{name}</Text>
              <Text style={own.contact}>{number}</Text>
            </View>
          ))}
        </>
      )}
      <Text style={styles.subTitle}>Notify the CRP?</Text>
      <Button title="Chief Remote Pilot?" color={appColors.buttonDisabledColor} />
      <Text style={styles.subTitle}>Need to make an Insurance Claim?</Text>
      <Text style={styles.fontSmall}>
        If Flight Insurance was activated, you will need to immediately SUBMIT an Incident Reportwith photographic
        evidence before flying again, in order for the policy holder to be able to make a claim.
      </Text>
    </Panel>
  );
};

const own = StyleSheet.create({
  contact: { ...commonFonts.textRegularDp14Black, flex: 1 },
  name: { textAlign: 'right' },
});
