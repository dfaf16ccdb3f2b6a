import { PushBanner } from './PushBanner.tsx';

const nothing = () => {};

export const Arabic = () => (
  <PushBanner title="عرض جديد على طلبك" body="قدّم خالد الغامدي عرضًا بمبلغ 450 ريال." open={nothing} close={nothing} />
);

export const English = () => (
  <PushBanner title="A new offer on your order" body="Khalid offers 450 rial." open={nothing} close={nothing} />
);

export const VeryLong = () => (
  <PushBanner title={'A message '.repeat(20)} body={'A long text. '.repeat(40)} open={nothing} close={nothing} />
);

export const WithoutText = () => <PushBanner title="" body="" open={nothing} close={nothing} />;
