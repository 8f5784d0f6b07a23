import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/buttons';
import { Pressable } from '@/components/buttons/presses';
import { CollapsibleSelections } from '@/components/panels/CollapsibleSelections';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { PRESET_UNSERVICEABLE_ISSUES } from '@/features/missionWorkflow/rules/constants';
import { declareServiceable, declareUnserviceable, type FlownRpa, toggleIssue } from '../rules/signoff';
import { Serviceability, type ServiceabilitySignoff } from '../types';
import { CraftPicture } from './CraftPicture';
import { ServiceableDialog } from './ServiceableDialog';
import { SignoffDialog } from './SignoffDialog';
import { UnserviceableDialog } from './UnserviceableDialog';
import { Dot, VERDICTS } from './verdicts';

const { SERVICEABLE, UNSERVICEABLE } = Serviceability;
export const NOT_SIGNED_OFF = 'RPA Serviceability';

type Props = { rpa: FlownRpa; signoff?: ServiceabilitySignoff; onDeclare: (signoff: ServiceabilitySignoff) => void };

export const SignoffRow = ({ rpa, signoff, onDeclare }: Props) => {
  const [isCollapsed, setCollapsed] = useState(Boolean(signoff));
  const [issues, setIssues] = useState(() =>
    PRESET_UNSERVICEABLE_ISSUES.map((_, index) => Boolean(signoff?.unserviceablePresetIssuesIndex?.[index])),
  );
  const [dialog, setDialog] = useState<Serviceability | 'help' | null>(null);
  const verdict = signoff?.serviceability ? VERDICTS[signoff.serviceability] : undefined;

  const close = () => setDialog(null);
  const declare = (declaration: ServiceabilitySignoff) => {
    onDeclare(declaration);
    setCollapsed(true);
  };

  return (
    <View>
      <CollapsibleSelections
        label={rpa.label}
        subtitle={verdict?.title ?? NOT_SIGNED_OFF}
        labelPrefix={verdict && <Dot color={verdict.color} />}
        isSelected={Boolean(verdict)}
        isCollapsed={isCollapsed}
        onToggle={() => setCollapsed(!isCollapsed)}
        image={<CraftPicture fill={verdict ? appColors.onGroundColor : appColors.unfinished} />}
      >
        <View style={styles.choices}>
          {[SERVICEABLE, UNSERVICEABLE].map((choice) => (
            <Button
              key={choice}
              title={VERDICTS[choice].title}
              color={appColors.white}
              disabled={signoff?.serviceability === choice}
              onPress={() => setDialog(choice)}
              style={styles.choice}
              titleStyle={commonFonts.textMediumDp16Black}
            >
              <Dot color={VERDICTS[choice].color} />
            </Button>
          ))}
        </View>
      </CollapsibleSelections>
      {/* Placed over the picture: inside the header, which is a button, screen readers could not reach it. */}
      {!verdict && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="About the signoff"
          onPress={() => setDialog('help')}
          style={styles.help}
        />
      )}

      {dialog === 'help' && (
        <SignoffDialog
          header="SERVICEABILITY SIGNOFF"
          body="A serviceability signoff is a declaration that the RPA is still safe to use."
          hideLeftButton
          rightButtonText="OK"
          onCloseModal={close}
        />
      )}
      {dialog === SERVICEABLE && (
        <ServiceableDialog onConfirm={() => declare(declareServiceable(rpa.id))} onClose={close} />
      )}
      {dialog === UNSERVICEABLE && (
        <UnserviceableDialog
          issues={issues}
          storedReason={signoff?.reason}
          onToggleIssue={(toggled) => setIssues(toggleIssue(issues, toggled))}
          onConfirm={(reason) => declare(declareUnserviceable(rpa.id, issues, reason))}
          onClose={close}
        />
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  choices: { flexDirection: 'row', gap: moderateScale(8), padding: moderateScale(8) },
  choice: { flex: 1, justifyContent: 'center' },
  help: { position: 'absolute', top: 0, right: 0, width: moderateScale(60), height: moderateScale(60) },
});
