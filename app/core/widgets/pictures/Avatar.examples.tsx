import { Avatar } from './Avatar.tsx';

export const Person = () => <Avatar address="/pictures/blog.jpg" />;

export const WithoutAPicture = () => <Avatar address="" />;

export const Company = () => <Avatar address={undefined} size={45} placeholder="logo" />;

export const Broken = () => <Avatar address="data:image/png,broken" />;
