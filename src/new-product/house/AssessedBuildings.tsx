import { Col } from '@/components/Grid';
import { KsButton } from '@/components/KsButton';
import { openAddress } from '@/platform/browser';
import { settings } from '@/platform/settings';

/** Whether an earthquake would harm a building was judged by experts, house by house. */
export default function AssessedBuildings() {
  return (
    <Col>
      <KsButton mode="text" onPress={() => openAddress(settings.assessedBuildings)}>
        Vezi lista cu cladirile expertizate aici
      </KsButton>
    </Col>
  );
}
