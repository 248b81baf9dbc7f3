import { View } from 'react-native';
import { BuildingCarsSvg } from '@/illustrations/BuildingCarsSvg';
import { CarCheckSvg } from '@/illustrations/CarCheckSvg';
import { ComparatorHouseSvg } from '@/illustrations/ComparatorHouseSvg';
import { ComparatorTravelSvg } from '@/illustrations/ComparatorTravelSvg';
import { DoctorsPillsSvg } from '@/illustrations/DoctorsPillsSvg';
import { HouseSvg } from '@/illustrations/HouseSvg';
import { HouseThankYou } from '@/illustrations/HouseThankYou';
import { IconTbiBank } from '@/illustrations/IconTbiBank';
import { MalpraxisSvg } from '@/illustrations/MalpraxisSvg';
import { NewProductSvg } from '@/illustrations/NewProductSvg';
import { NoResultsSvg } from '@/illustrations/NoResultsSvg';
import { PadNewProduct } from '@/illustrations/PadNewProduct';
import { PadSvg } from '@/illustrations/PadSvg';
import { PlaneSvg } from '@/illustrations/PlaneSvg';
import { TravelSvg } from '@/illustrations/TravelSvg';
import { useColors } from '@/theme/theme';
import { Sample } from '../Sample';

const PICTURES = {
  BuildingCarsSvg,
  TravelSvg,
  PadNewProduct,
  HouseSvg,
  MalpraxisSvg,
  ComparatorTravelSvg,
  ComparatorHouseSvg,
  PadSvg,
  CarCheckSvg,
  DoctorsPillsSvg,
  PlaneSvg,
  HouseThankYou,
  NoResultsSvg,
  IconTbiBank,
};

function Illustrations() {
  const { primary } = useColors();
  return (
    <>
      <Sample title="NewProductSvg">
        <View style={{ backgroundColor: primary }}>
          <NewProductSvg />
        </View>
      </Sample>
      {Object.entries(PICTURES).map(([name, Picture]) => (
        <Sample key={name} title={name}>
          <Picture />
        </Sample>
      ))}
    </>
  );
}

export default { title: 'Ilustrații', Page: Illustrations };
