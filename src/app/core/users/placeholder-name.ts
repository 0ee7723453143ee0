/** How the names begin that stand in for those which invited people have yet to choose. */
export const placeholderName = 'invitation_';
