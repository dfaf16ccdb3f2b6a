import { PushBanner } from './PushBanner.tsx';

const noop = () => {};

export const Arabic = () => (
  <PushBanner title="عرض جديد على طلبك" body="قدّم خالد الغامدي عرضًا بمبلغ 450 ريال." open={noop} close={noop} />
);

export const English = () => (
  <PushBanner title="A new offer on your order" body="Khalid offers 450 rial." open={noop} close={noop} />
);

export const VeryLong = () => (
  <PushBanner title={'A message '.repeat(20)} body={'A long text. '.repeat(40)} open={noop} close={noop} />
);

export const WithoutText = () => <PushBanner title="" body="" open={noop} close={noop} />;
