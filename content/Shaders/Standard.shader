Normal
