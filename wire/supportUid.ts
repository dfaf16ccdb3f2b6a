/** The team that answers tickets. It has an id in its chats and no account. */
export const supportUid = 'QeshSupportTeam';
