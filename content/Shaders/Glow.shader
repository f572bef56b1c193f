Glowing
